namespace Korvo.MiniGame;

using Korvo.Engine;
using Korvo.UI;

public enum FxType
{
    Merge = 0,
    Flux = 1,
    FluxOnBar = 2,

    /// <summary>Replaces <see cref="Merge"/> if an old item is melted together with the bars.</summary>
    ComplexMerge = 3,
    WaterSplash = 4,
    SwordBlink = 5,
}

/// <summary>A visual effect of the forge. It is loaded once for each run.</summary>
public sealed class FxData
{
    [Authored]
    public FxType Type;

    [Authored]
    public Transform Root;

    [Authored("effect")]
    ContentReference _ref;
    BaseUIPrefabLoadLogic _fx;

    bool IsLoaded => _fx?.LoadedObject;

    public void Load()
    {
        _fx ??= new(Root, OnLoaded, isNeedResetRotation: false);
        _fx.Set(_ref);

        void OnLoaded(SceneObject loaded)
        {
            loaded.SetLayerRecursively(Root.Object.Layer);
            loaded.SetActive(false); // until Show is called
        }
    }

    public void Unload() => _fx?.Set(null);

    /// <summary>Plays the effect from the beginning, even if it is still playing.</summary>
    public void Show()
    {
        if (!IsLoaded)
            return;
        _fx.LoadedObject.SetActive(false);
        _fx.LoadedObject.SetActive(true);
    }

    /// <summary>Plays the effect on another object, with which it is destroyed at the end of the run.</summary>
    public void Show(Transform root)
    {
        if (!IsLoaded)
            return;
        var effect = _fx.LoadedObject.Transform;
        effect.SetParent(root, keepWorld: false);
        effect.LocalPosition = default;
        effect.LocalRotation = System.Numerics.Quaternion.Identity;
        Show();
    }
}

/// <summary>The visual effects of the forge, such as flashes, splashes and steam.</summary>
public sealed class ForgeFxController : Component
{
    const float SteamDelay = 0.7f;

    [Authored("effects")]
    List<FxData> _fxes = [];

    /// <summary>The steam over the bucket while an item lies in it.</summary>
    [Authored("steam")]
    SceneObject _bucketSwordStayFx;
    readonly Dictionary<FxType, FxData> _fxMap = [];
    bool _isComplexMerge;
    IDisposable _swordStayTimer;

    /// <summary>The position where the bars are merged, in a complex merge too.</summary>
    public Transform MergeRoot => _fxMap[FxType.Merge].Root;

    protected override void Created()
    {
        foreach (var effect in _fxes)
            _fxMap[effect.Type] = effect;
    }

    protected override void OnDisabled()
    {
        HideSwordStayFx();
        foreach (var effect in _fxes)
            effect.Unload();
    }

    public void LoadFxes(bool isComplexMerge)
    {
        _isComplexMerge = isComplexMerge;
        var unusedType = isComplexMerge ? FxType.Merge : FxType.ComplexMerge;
        foreach (var effect in _fxes)
        {
            if (effect.Type != unusedType)
                effect.Load();
        }
    }

    public void ShowFluxFx()
    {
        _fxMap[FxType.Flux].Show();
        _fxMap[FxType.FluxOnBar].Show();
    }

    public void ShowWaterSplash() => _fxMap[FxType.WaterSplash].Show();

    public void ShowMergeFx() => _fxMap[_isComplexMerge ? FxType.ComplexMerge : FxType.Merge].Show();

    public void ShowSwordBlink(Transform root) => _fxMap[FxType.SwordBlink].Show(root);

    /// <summary>Lets steam rise from the bucket, as long as an item lies in it.</summary>
    public void ShowSwordStayFx()
    {
        _swordStayTimer?.Dispose();
        _swordStayTimer = Clock.After(SteamDelay, () => _bucketSwordStayFx.SetActive(true), this);
    }

    public void HideSwordStayFx()
    {
        _swordStayTimer?.Dispose();
        _bucketSwordStayFx.SetActive(false);
    }
}
