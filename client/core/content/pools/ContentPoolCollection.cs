namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>One <see cref="ContentPool{TComponent}"/> for each address.</summary>
public sealed class ContentPoolCollection<TComponent> : IDisposable
    where TComponent : Component, IPoolReady
{
    readonly Dictionary<string, ContentPool<TComponent>> _poolsByAddress = [];

    public ContentPool<TComponent> GetPool(ContentReference reference, Transform parent) =>
        GetPool(reference.AssetId, parent);

    /// <summary>Returns the pool for an address. Only the first call sets its parent.</summary>
    public ContentPool<TComponent> GetPool(string address, Transform parent)
    {
        if (!_poolsByAddress.TryGetValue(address, out var pool))
        {
            pool = new(address, parent);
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
