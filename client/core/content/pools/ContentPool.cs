namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>A pool whose every object is instantiated by the content system when it is needed.</summary>
public sealed class ContentPool<TComponent> : ContentPoolBase<TComponent> where TComponent : Component, IPoolReady
{
    static long _idGenerator;

    public ContentPool(string address, Transform root) : base(address, root) { }
    public ContentPool(ContentReference reference, Transform root) : base(reference.AssetId, root) { }

    public void Prewarm(int initSize)
    {
        for (int i = 0; i < initSize; i++) GetObjectAsync(null);
    }

    private protected override TComponent Adopt(SceneObject instance)
    {
        HandleOf(instance).SetId(_idGenerator++);
        return base.Adopt(instance);
    }
}
