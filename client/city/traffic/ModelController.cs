/*
 * Keeps a loaded model under a unit's root transform and replaces it when its look without weapons
 * changes. Load starts a request, and OnModelLoadComplete puts the result in place and hands its
 * animator to AnimController. If the constructor is told not to load at once, the model appears
 * only after a call of Load or a change through UpdateVisual. Destroy ends the use of both
 * loaders.
 */
namespace Korvo.CityTraffic;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Models;

/// <summary>The model of a walking unit. The old model stays until a new one has been loaded.</summary>
public sealed class ModelController
{
    readonly Transform _transformRoot;
    readonly SpecialReactiveProperty<ModelSettings> _modelSettings;
    readonly Action<DummyLoader> _onLoadingComplete;
    DummyLoader _dummyLoader;
    /// <summary>
    /// Held apart from _dummyLoader, so that a newer request can release this one while the
    /// previous model is still shown.
    /// </summary>
    DummyLoader _pending;

    /// <summary>The complete appearance. Only used to find out quickly whether it has changed.</summary>
    string _visual;
    string _visualWithoutWeapon;
    string _animatorOverrideName;
    float _animationSpeed;

    public ModelController(
        Transform root,
        UnitCreateInfo unitCreateInfo,
        bool loadingModelsImmediately,
        SpecialReactiveProperty<ModelSettings> modelSettings,
        float animationSpeedMultiplier,
        Action<DummyLoader> onLoadingComplete
    )
    {
        _transformRoot = root;
        _modelSettings = modelSettings;
        _animationSpeed = animationSpeedMultiplier;
        _onLoadingComplete = onLoadingComplete;
        _visual = unitCreateInfo.Visual;
        _visualWithoutWeapon = unitCreateInfo.VisualWithoutWeapon;
        _animatorOverrideName = unitCreateInfo.AnimatorOverrideName;
        AnimController = new(unitCreateInfo.CustomAnims);
        if (loadingModelsImmediately)
            Load();
    }

    public TrafficAnimController AnimController { get; }

    public bool VisualEquals(string visual) => _visual == visual;

    public void Load()
    {
        _pending?.ReleaseModel();
        _pending = new ModelLoader(_modelSettings).GetModel(
            ModelType.CityWalking,
            _animatorOverrideName,
            _visualWithoutWeapon,
            new InstantiationParameters(_transformRoot),
            OnModelLoadComplete
        );
    }

    void OnModelLoadComplete(DummyLoader loader)
    {
        // On the first load there is no previous model to release.
        _dummyLoader?.ReleaseModel();
        _dummyLoader = loader;
        _pending = null;
        var dummy = loader.DummyObject;
        // This also makes the controller only remember triggers until Init runs for the new
        // animator.
        AnimController.SetAnimator(dummy.GetComponent<Animator>());
        // The root carries the position and direction of the unit, so the model itself must sit on
        // it without an offset.
        dummy.Transform.LocalPosition = default;
        dummy.Transform.LocalRotation = Quaternion.Identity;
        if (dummy.GetComponent<AnimatorControllerLoader>() is { } animations)
        {
            // Subscribes before Initialize, so that an event raised during that call is not
            // missed. The speed is read when the event comes: if SetSpeed changes it from 1 to 1.5
            // during loading, Init gets 1.5.
            animations.OnControllerLoaded += () => AnimController.Init(_animationSpeed);
            animations.Initialize();
        }
        _onLoadingComplete?.Invoke(loader);
    }

    public void UpdateVisual(bool isWoman, string visual, string visualWithoutWeapon)
    {
        _animatorOverrideName = AnimationConst.GetAnimForWoman(isWoman);
        _visual = visual;
        // If only the weapon has changed, the shown model stays, but VisualEquals already answers
        // for the new string.
        if (visualWithoutWeapon == _visualWithoutWeapon)
            return;

        _visualWithoutWeapon = visualWithoutWeapon;
        Load();
    }

    public void SetSpeed(float value)
    {
        // The field keeps the speed for models that load later; the call below reaches only the
        // current animator, if there is one.
        _animationSpeed = value;
        AnimController.SetSpeed(value);
    }

    public void Destroy()
    {
        // A replacement may still be loading while the old model is shown, so both are released.
        _pending?.ReleaseModel();
        _dummyLoader?.ReleaseModel();
    }
}
