namespace Fernwick;

public sealed partial class StringDataManager
{
    /// The IDs of texts that code asks for. Those with {0} and {1} are filled before they are looked up.
    public static class ID
    {
        public const string MERGE_ELEMENT_CANNOT_DRAG = "merge_board.toast.main.0.0.0.51";
        public const string FORMAT_MULTIPLICATION = "x{0}";

        /// The text itself, not an ID.
        public static string GetString_MultiplicationName(int number) => string.Format(FORMAT_MULTIPLICATION, number);
    }
}
