namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>One <see cref="ContentPoolSync{TComponent}"/> for each address.</summary>
public sealed class ContentPoolCollectionSync<TComponent> : IDisposable
    where TComponent : Component, IPoolReady
{
    readonly Dictionary<string, ContentPoolSync<TComponent>> _poolsByAddress = [];

    public ContentPoolSync<TComponent> GetPool(ContentReference reference, Transform parent, int initSize) =>
        GetPool(reference.AssetId, parent, initSize);

    /// <summary>Returns the pool for an address. Only the first call sets its parent and its initial size.</summary>
    public ContentPoolSync<TComponent> GetPool(string address, Transform parent, int initSize)
    {
        if (!_poolsByAddress.TryGetValue(address, out var pool))
        {
            pool = new(address, parent, initSize);
            _poolsByAddress[address] = pool;
        }
        return pool;
    }

    public void Dispose()
    {
        foreach (var pool in _poolsByAddress.Values)
            pool.Dispose();
    }
}
