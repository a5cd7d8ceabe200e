namespace Korvo.UI;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>
/// Shows the animated 3D model of an <see cref="AvatarSourceData"/>. The previous model stays visible until the new one
/// is ready.
/// </summary>
/// <remarks>
/// A new model loads at a hidden position. Then its animator controller loads and poses it, and it moves to its place.
/// With cloth physics, it stays invisible until its clothes have settled. Only then is the previous model released.
/// </remarks>
public sealed class HeroModelDataView : AbstractDataView, IMeshMorphSource
{
    const float ClothSettlingSeconds = 0.05f;
    static readonly Vector3 HiddenPosition = new(-2000);

    /// <summary>The parent of the model. If a template does not set it, the screen does.</summary>
    [Authored, Optional]
    Transform _heroPlaceholder;

    [Authored]
    ModelType _modelType;

    [Unused]
    bool _disableAutoApplyParentLayer;

    [Authored]
    bool _enableClothPhysics;

    [Unused]
    bool _useSortingLayer;

    [Unused]
    int _sortingOrderInLayer;

    ModelLoader _modelLoader;
    SpecialReactiveProperty<ModelSettings> _modelSettings;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;

    AvatarSourceData _currentAvatarSourceData;

    /// <summary>The newest model, which may not be ready yet.</summary>
    DummyLoader _currentLoader;

    /// <summary>The model that stays visible until the newest one is ready; otherwise null.</summary>
    DummyLoader _oldModelLoader;
    bool _isNeedSynchronizeAnimatorStateAfterUpdateModel;
    (int Hash, float Time)? _stateAfterLoad;
    CompositeDisposable _waits = new();

    public event Action OnLoadingStarted;
    public event Action OnModelLoaded;

    /// <summary>Raised together with <see cref="OnModelLoaded"/>, and always with null.</summary>
    public event Action<SceneObject> OnHeroUpdated;

    /// <summary>Loads the animator controller of the newest model.</summary>
    public AnimatorControllerLoader AnimatorControllerLoader { get; private set; }

    [Unused]
    public DummyLoader LastDummy => _currentLoader;

    [Unused]
    public bool IsExists => IsAlive;

    [Inject]
    public void Construct(
        ModelLoader modelLoader,
        SpecialReactiveProperty<ModelSettings> modelSettings,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        _modelLoader = modelLoader;
        _modelSettings = modelSettings;
        _clientConfigs = clientConfigs;
    }

    /// <summary>The model to load for the current source: its own model string, with the details for a close view.</summary>
    string DetailedModel => _currentAvatarSourceData?.GetModelForLoading(_modelSettings.Value, _clientConfigs.Value);

    public void SetHeroPlaceholder(Transform placeholder) => _heroPlaceholder = placeholder;

    public void SetLayer(int layer) => _currentLoader?.DummyObject.SetLayerRecursively(layer);

    public void ApplyParentLayer() => SetLayer(_heroPlaceholder.Object.Layer);

    [Unused]
    public void SetPlaceholderLayer(int layer) => _heroPlaceholder.Object.Layer = layer;

    [Unused]
    public void SetAutoApplyMode(bool isDisabled) => _disableAutoApplyParentLayer = isDisabled;

    /// <summary>Makes the next model start in this state.</summary>
    [Unused]
    public void PlayStateAfterLoad(int stateHash, float normalizedTime) =>
        _stateAfterLoad = (stateHash, normalizedTime);

    /// <summary>Makes the next model continue the animation of the current one, unless a state is set for it.</summary>
    public void SynchronizeAnimatorStateAfterUpdateModel() => _isNeedSynchronizeAnimatorStateAfterUpdateModel = true;

    /// <summary>Removes the model. If the same hero is bound again, it is loaded again.</summary>
    public void DestroyModel()
    {
        StopPreparingModel();
        ReleaseOldModel();
        _currentLoader?.ReleaseModel();
        _currentLoader = null;
        _currentAvatarSourceData = null;
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        DestroyModel();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not AvatarSourceData source)
            return;
        bool isSameModel = source.GetModelNameForLoad() == _currentAvatarSourceData?.GetModelNameForLoad();
        if (isSameModel)
            return;

        _currentAvatarSourceData = source;
        StopPreparingModel();
        OnLoadingStarted?.Invoke();

        string requestedModel = DetailedModel;
        bool isWoman = source.GetCharacter(_clientConfigs.Value)?.IsWoman == true;
        _modelLoader.GetModel(
            _modelType,
            AnimationConst.GetAnimForWoman(isWoman),
            requestedModel,
            new InstantiationParameters(HiddenPosition, Quaternion.Identity, _heroPlaceholder),
            loader =>
            {
                bool isStillWanted = DetailedModel == requestedModel;
                if (isStillWanted)
                    UseModel(loader);
                else
                    loader.ReleaseModel();
            }
        );
    }

    /// <summary>Makes a loaded model the newest one, and prepares it.</summary>
    void UseModel(DummyLoader loader)
    {
        StopPreparingModel();

        // Releases the current model if it has not replaced the old one yet, because it is no longer needed.
        if (_oldModelLoader != null)
            _currentLoader.ReleaseModel();
        else
            _oldModelLoader = _currentLoader;
        _currentLoader = loader;

        var dummy = loader.DummyObject;
        dummy.Transform.SetParent(_heroPlaceholder); // The screen may have set another one since.
        if (_useSortingLayer)
            ModelSorting.Apply(dummy, this, _sortingOrderInLayer);

        AnimatorControllerLoader = dummy.GetComponent<AnimatorControllerLoader>();
        AnimatorControllerLoader.Initialize();
        if (AnimatorControllerLoader.IsAnimatorLoaded)
            OnControllerLoaded();
        else
            AnimatorControllerLoader.OnControllerLoaded += OnControllerLoaded;
    }

    // Waits for a frame, so that the animator can pose the model before the old one is released.
    void OnControllerLoaded()
    {
        AnimatorControllerLoader.OnControllerLoaded -= OnControllerLoaded;
        _waits.Add(Clock.NextFrame(ShowNewModel, AnimatorControllerLoader));
    }

    void ShowNewModel()
    {
        if (!AnimatorControllerLoader.IsAnimatorLoaded)
            return;

        // Usually, the animator is ready now, so the model is placed in this call. In a hidden window, it is only ready
        // after the old model was released, so the old state is read before.
        var oldState = GetOldState();
        _waits.Add(
            AnimatorControllerLoader.IsAnimatorReady.Subscribe(isReady =>
            {
                if (isReady)
                    PlaceModel(oldState);
            })
        );

        if (!_enableClothPhysics)
        {
            ReplaceOldModel(appliesLayer: !_disableAutoApplyParentLayer);
            return;
        }

        // The model is invisible until its clothes have settled.
        _currentLoader.EnableClothesPhysics();
        SetLayer(LayerNames.GetLayer("Invisible"));
        _waits.Add(Clock.After(ClothSettlingSeconds, () => ReplaceOldModel(appliesLayer: true), this));
    }

    /// <summary>Returns the state that the new model must continue; null if there is none.</summary>
    (int Hash, float Time)? GetOldState()
    {
        if (!_isNeedSynchronizeAnimatorStateAfterUpdateModel)
            return null;

        var old = _oldModelLoader?.DummyObject.GetComponent<AnimatorControllerLoader>();
        return old is null ? null : (old.GetCurrentStateNameHash(), old.GetCurrentAnimationNormalizedTime());
    }

    void PlaceModel((int Hash, float Time)? oldState)
    {
        var model = _currentLoader.DummyObject.Transform;
        model.LocalPosition = Vector3.Zero;
        model.LocalScale = Vector3.One;
        model.LocalRotation = Quaternion.Identity;

        if (_stateAfterLoad is { } state)
        {
            _stateAfterLoad = null;
            AnimatorControllerLoader.PlayState(state.Hash, state.Time);
        }
        else if (_isNeedSynchronizeAnimatorStateAfterUpdateModel)
        {
            _isNeedSynchronizeAnimatorStateAfterUpdateModel = false;
            if (oldState is { } old)
                AnimatorControllerLoader.PlayState(old.Hash, old.Time);
        }
    }

    void ReplaceOldModel(bool appliesLayer)
    {
        ReleaseOldModel();
        if (appliesLayer)
            ApplyParentLayer();
        OnModelLoaded?.Invoke();
        OnHeroUpdated?.Invoke(null);
    }

    /// <summary>
    /// Cancels the steps between the loading of a model and its appearance. The loading itself continues.
    /// </summary>
    void StopPreparingModel()
    {
        AnimatorControllerLoader?.OnControllerLoaded -= OnControllerLoaded;
        ResetSubscriptions(ref _waits);
    }

    void ReleaseOldModel()
    {
        _oldModelLoader?.ReleaseModel();
        _oldModelLoader = null;
    }
}
