namespace Korvo.Presentation;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// The pools for the effects of a battle. Unused effects are placed far outside the view. An effect returns to its pool
/// by itself when it has finished.
/// </summary>
public sealed class VfxManager : IDisposable
{
    readonly ContentPoolCollection<ParticleSystemPoolMediator> _poolCollection = new();
    bool _isDisposed;

    public VfxManager([Id("FxRootTransform")] Transform fxRoot)
    {
        FXRoot = fxRoot;
        fxRoot.Position = new(10000, 10000, 0);
    }

    public Transform FXRoot { get; }

    /// <summary>Calls back at once if the pool contains an unused effect.</summary>
    public void GetVfx(string effectName, Action<ParticleSystemPoolMediator> handle) =>
        _poolCollection
            .GetPool(effectName, FXRoot)
            .GetObjectAsync(fx =>
            {
                handle(fx);
                return true;
            });

    public void GetVfx(ContentReference effectRefference, Action<ParticleSystemPoolMediator> handle) =>
        GetVfx(effectRefference.AssetId, handle);

    /// <summary>Calls back one frame later.</summary>
    public void GetVfx(FxInputData fxInputData, Action<ParticleSystemPoolMediator> handle) =>
        GetVfx(
            fxInputData.AddressableReference,
            fx =>
                Clock.NextFrame(() =>
                {
                    if (!_isDisposed)
                        handle(fx);
                })
        );

    public void Prewarm(string address, int initSize, Transform parent) =>
        _poolCollection.GetPool(address, parent).Prewarm(initSize);

    public void Prewarm(ContentReference assetReference, int initSize, Transform parent) =>
        Prewarm(assetReference.AssetId, initSize, parent);

    public void Dispose()
    {
        _isDisposed = true;
        _poolCollection.Dispose();
    }
}
