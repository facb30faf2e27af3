namespace Engine;

/// <summary>A member of a component or record, and the value that the author gives it.</summary>
sealed record Setting(Member Member, Value Value, string Text, Place Place)
{
    /// <summary>True if both give the same value. The same name of a resource may stand for a new value,
    /// such as a picture that was drawn anew.</summary>
    internal bool IsLike(Setting other) =>
        Text == other.Text && (!AuthoredText.IsResource(Member.Type) || (Value as FixedValue)?.Value == (other.Value as FixedValue)?.Value);

    internal void Apply(object target, in TemplateCopy copy)
    {
        try
        {
            Member.Set(target, Value.For(copy));
        }
        catch (Exception e)
        {
            copy.Report(Place, $"{target.GetType().Name} refuses {Member.Info.Name} = \"{Text}\"", e);
        }
    }
}
