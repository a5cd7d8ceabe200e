namespace Korvo.Core;

/// <summary>A value that can be read, followed and changed.</summary>
public interface IReactiveProperty<T> : IReadOnlyReactiveProperty<T>
{
    new T Value { get; set; }
}
