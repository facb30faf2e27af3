namespace Fernwick;

public sealed partial class ConstData
{
    public int nickNameMinLength;
    public int nickNameMaxLength;
    public int nickNameEditAvailableCount;
}
