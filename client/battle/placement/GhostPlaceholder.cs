namespace Korvo.Battle.UnitSpawn;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;

/// <summary>The model of a ghost, until the server has created the hero's unit with its own model.</summary>
sealed class GhostPlaceholder(Transform parent)
{
    DummyLoader _dummyLoader;

    /// <summary>Null until the model has loaded.</summary>
    ArmorAudioTypeGetter _armorAudioTypeGetter;
    Vector3? _scaleByDefault;
    Action _onLoaded;

    public IReadOnlyList<Renderer> UsedRenderers => _dummyLoader?.UsedRenderers ?? [];

    /// <summary>Only available when the model has loaded.</summary>
    public Animator Animator => _dummyLoader.DummyObject.GetComponent<Animator>();

    /// <summary>What the model wears, for the sounds; empty until it has loaded.</summary>
    public string ArmorType => _armorAudioTypeGetter?.AsString ?? "";

    public void Load(ModelLoader modelLoader, string model, bool isWoman, Action onLoaded)
    {
        _onLoaded = onLoaded;
        _dummyLoader = modelLoader.GetModel(
            ModelType.Ghost,
            AnimationConst.GetAnimForWoman(isWoman),
            model,
            new InstantiationParameters(parent),
            loader =>
            {
                _armorAudioTypeGetter = new(parent);
                loader.DummyObject.SetLayerRecursively(LayerNames.GetLayer(LayersConst.BATTLE_UNIT_LAYER));
                _onLoaded();
            }
        );
    }

    /// <summary>Also stops a load that is still running, and then nothing is called.</summary>
    public void Release() => _dummyLoader?.ReleaseModel();

    /// <summary>Runs the action at once if the model has loaded, otherwise when it has. Call Load first.</summary>
    public void RunWhenLoaded(Action action)
    {
        if (_armorAudioTypeGetter != null)
            action();
        else
            _onLoaded += action;
    }

    public void SetActive(bool isActive) => parent.Object.SetActive(isActive);

    /// <param name="scale">A factor for the size in the template.</param>
    public void SetScale(float scale)
    {
        _scaleByDefault ??= parent.LocalScale;
        parent.LocalScale = _scaleByDefault.Value * scale;
    }
}
