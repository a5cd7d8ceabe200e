namespace Korvo.Core;

/// <summary>Disposes several objects together, in the order in which they were added.</summary>
public sealed class CompositeDisposable : IDisposable, IEnumerable<IDisposable>
{
    readonly List<IDisposable> _disposables = [];

    public void Add(IDisposable disposable) => _disposables.Add(disposable);

    // The two enumerators only exist to allow collection initializers.
    public IEnumerator<IDisposable> GetEnumerator() => _disposables.GetEnumerator();

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Disposes all objects, but keeps them in the list. A second call disposes them again.</summary>
    public void Dispose()
    {
        foreach (var disposable in _disposables)
            disposable.Dispose();
    }
}
