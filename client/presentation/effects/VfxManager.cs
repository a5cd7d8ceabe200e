namespace Korvo.Presentation;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Keeps a pool for each effect of a battle, far out of sight. An effect goes back by itself when it has finished.</summary>
public sealed class VfxManager : IDisposable
{
    readonly ContentPoolCollection<ParticleSystemPoolMediator> _poolCollection = new();

    public VfxManager([Id("FxRootTransform")] Transform fxRoot) => (FXRoot = fxRoot).Position = new(10000, 10000, 0);

    public Transform FXRoot { get; }

    /// <summary>Within this call if one is free.</summary>
    public void GetVfx(string effectName, Action<ParticleSystemPoolMediator> handle) => _poolCollection.GetPool(effectName, FXRoot).GetObjectAsync(fx =>
    {
        handle(fx);
        return true;
    });

    public void GetVfx(ContentReference effectRefference, Action<ParticleSystemPoolMediator> handle) => GetVfx(effectRefference.AssetId, handle);

    public void Prewarm(ContentReference assetReference, int initSize, Transform parent) => _poolCollection.GetPool(assetReference, parent).Prewarm(initSize);

    public void Dispose() => _poolCollection.Dispose();
}
