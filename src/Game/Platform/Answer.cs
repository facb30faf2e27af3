namespace Fernwick;

/// <summary>An answer that a routine waits for.</summary>
sealed class Answer<T>
{
    public bool HasCome { get; private set; }
    public bool IsSuccess { get; private set; }
    public T? Value { get; private set; }

    public Answer(Task<T> task, string title) => task.HandleTask(title, (isSuccess, value) => (HasCome, IsSuccess, Value) = (true, isSuccess, value));
}
