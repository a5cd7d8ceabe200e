namespace Korvo.Core;

/// <summary>A value that can be read, observed and changed.</summary>
public interface IReactiveProperty<T> : IReadOnlyReactiveProperty<T>
{
    new T Value { get; set; }
}
