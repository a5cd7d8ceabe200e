namespace Korvo.Game.ProfileWindow;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// Shows the hero's model in the profile scene. After a change to another type of weapon, the hero presents it. After
/// any other change, his idle animation continues.
/// </summary>
public sealed class UnitScreenView : BaseWindow
{
    public const float _defaultCameraYAngle = -173.96f;

    [Authored("figure")]
    HeroModelDataView _heroModelDataView;

    [Authored("weaponState")]
    string _weaponAnimatorState;

    [Authored("idleState")]
    string _idleAnimatorState;

    ProfileSceneController _profileSceneController;
    IDisposable _changeWeaponTimer;
    bool _isModelLoading;
    bool _playWeaponAnimationAfterLoad;

    [Inject]
    void UnitScreenConstruct(ProfileSceneController profileSceneController)
    {
        _profileSceneController = profileSceneController;
        _heroModelDataView.SetHeroPlaceholder(profileSceneController.HeroPlace);
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        // Without a slot, the camera shows the whole hero.
        _profileSceneController.SetCameraRotationY(_defaultCameraYAngle, instant: true, ArtifactSlot.Unknown);
        _profileSceneController.SetHeroRotationToDefault(animated: false);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _heroModelDataView.OnLoadingStarted += OnLoadingStarted;
        RunWhenHidden(() => _heroModelDataView.OnLoadingStarted -= OnLoadingStarted);
        _heroModelDataView.OnModelLoaded += OnModelLoaded;
        RunWhenHidden(() => _heroModelDataView.OnModelLoaded -= OnModelLoaded);
        Subscribe<PlayWeaponAnimationSignal>(OnWeaponChanged);
        Subscribe<SynchronizeUnitModelSignal>(OnModelChanging);
    }

    protected override void PrepareHide()
    {
        _heroModelDataView.DestroyModel();
        base.PrepareHide();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _changeWeaponTimer?.Dispose();
    }

    void OnLoadingStarted() => _isModelLoading = true;

    void OnModelLoaded()
    {
        if (_playWeaponAnimationAfterLoad)
            _heroModelDataView.AnimatorControllerLoader.PlayState(_weaponAnimatorState);
        _isModelLoading = false;
        _playWeaponAnimationAfterLoad = false;
    }

    // Waits a frame, because the hero presents the weapon only if a new model loads, and loading starts at the end of
    // this frame.
    void OnWeaponChanged(PlayWeaponAnimationSignal signal)
    {
        if (!signal.IsWeaponTypeDifferent)
            return;

        _changeWeaponTimer?.Dispose();
        _changeWeaponTimer = Clock.NextFrame(() => _playWeaponAnimationAfterLoad |= _isModelLoading, this);
    }

    void OnModelChanging(SynchronizeUnitModelSignal signal)
    {
        if (_heroModelDataView.AnimatorControllerLoader.OrNull()?.IsCurrentStateName(_idleAnimatorState) == true)
            _heroModelDataView.SynchronizeAnimatorStateAfterUpdateModel();
    }
}
