namespace Korvo.Core;

/// <summary>Several disposables that end together, in the order in which they were added.</summary>
public sealed class CompositeDisposable : IDisposable, IEnumerable<IDisposable>
{
    readonly List<IDisposable> _disposables = [];

    public void Add(IDisposable disposable) => _disposables.Add(disposable);

    // With these it can be written as a list.
    public IEnumerator<IDisposable> GetEnumerator() => _disposables.GetEnumerator();

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The members stay: a second call disposes them again.</summary>
    public void Dispose()
    {
        foreach (var disposable in _disposables)
            disposable.Dispose();
    }
}
