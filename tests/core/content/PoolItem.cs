/*
 * Gives pools something to hold without real assets: Loader answers a request for a Template with
 * one that builds a scene object carrying a PoolItem. The pool drives the item through SetId,
 * OnSpawned and OnDespawned, and the item asks to go back by raising ReturnToPoolSignal.
 */
namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>The component of every template in these tests, so that pools can contain it.</summary>
public sealed class PoolItem : Component, IPoolReady
{
    long _id = -1;

    public event Action<IPoolReady> ReturnToPoolSignal;
    public bool IsUsed { get; private set; }

    public void ReturnToPool() => ReturnToPoolSignal?.Invoke(this);

    public void OnDespawned() => IsUsed = false;

    public void OnSpawned() => IsUsed = true;

    public long GetId() => _id;

    public void SetId(long objectId) => _id = objectId;

    sealed class ItemTemplate(string name) : Template
    {
        protected internal override SceneObject Build(Transform parent)
        {
            var o = new SceneObject(name, parent: parent);
            o.AddComponent<PoolItem>();
            return o;
        }
    }

    public sealed class Loader : IContentLoader
    {
        /// <summary>The number of templates that were loaded.</summary>
        public int Loads;

        public bool CanLoad(Type assetType) => assetType == typeof(Template);

        public object Load(ContentFile file, Type assetType)
        {
            Loads++;
            // Only the address is used, as the object's name, so an empty source file is enough.
            return new ItemTemplate(file.Address);
        }
    }
}
