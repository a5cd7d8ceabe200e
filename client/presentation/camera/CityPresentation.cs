namespace Korvo.Presentation;

using Korvo.Audio;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The opening of the city. The camera waits above the clouds until the loading screen has closed. Then the clouds
/// open, and it flies in. Popups for the main screen wait until it has arrived, and rewards until the interface is
/// visible.
/// </summary>
public sealed class CityPresentation : Component, IUIVisibleChangerController, IHaveSounds
{
    const string CloudsAnimation = "CloudsAnimation";

    /// <summary>For templates. None of ours listens to it.</summary>
    const string HideUIMessage = "CityPresentationHideUI";
    const float FlightTime = 0.5f;
    const float RetryInterval = 0.5f;

    [Authored("animation")]
    ClipPlayer _animation;
    bool _playOneTime = true; // Templates can change it, but none does.
    CameraDirector _cameraDirector;
    UIMessenger _uiMessenger;
    MainScreenWaiter _mainScreenWaiter;
    PlayerAccountInfo _playerAccountInfo;
    MainScreenWaiter.MainScreenWaiterElement _mainScreenWaiterElement;
    RewardModel _heldRewards;
    bool _wasPlayed;

    public SpecialReactiveProperty<bool> IsVisible { get; } = new(false);

    bool IsOver => _playOneTime && _wasPlayed;

    [Inject]
    void Construct(
        CameraDirector cameraDirector,
        GameMessenger gameMessenger,
        UIMessenger uiMessenger,
        MainScreenWaiter mainScreenWaiter,
        PlayerAccountInfo playerAccountInfo,
        RewardModel rewards
    )
    {
        _cameraDirector = cameraDirector;
        _uiMessenger = uiMessenger;
        _mainScreenWaiter = mainScreenWaiter;
        _playerAccountInfo = playerAccountInfo;
        _mainScreenWaiterElement = mainScreenWaiter.AddWaitElement(
            MainScreenOrder.Arrival,
            BlockQueue,
            isNeedAutoRemove: true
        );
        _heldRewards = rewards;
        rewards.TryPauseQueue();
        IsVisible.OnlySubscribe(_ => ReleaseRewards()); // It is false now, so the first change is to true.
        gameMessenger.Subscribe<SceneLoadedSignal>(ResetPresentation).AddTo(Object);
        gameMessenger.Subscribe<SplashScreenHidedSignal>(RunPresentation).AddTo(Object);
        uiMessenger.Subscribe(CITY_SHOW_UI, _ => IsVisible.Value = true).AddTo(Object);
        uiMessenger.Subscribe(CITY_HIDE_UI, _ => IsVisible.Value = false).AddTo(Object);
    }

    [Unused]
    public EventReference[] GetEvents() => AudioManager.GetEventReferencesFieldsValue(this);

    protected override void LetGo()
    {
        // Also if it has not had its turn yet. Otherwise, it would block the queue for ever.
        if (_mainScreenWaiterElement != null)
            _mainScreenWaiter.RemoveWaiter(_mainScreenWaiterElement);
        ReleaseRewards();
    }

    void ReleaseRewards()
    {
        _heldRewards?.TryContinueQueue();
        _heldRewards = null;
    }

    /// <summary>
    /// Called when it is this element's turn. Does nothing, so that the queue waits until the camera has arrived.
    /// </summary>
    static void BlockQueue(MainScreenWaiter.MainScreenWaiterElement element) { }

    void ResetPresentation(SceneLoadedSignal signal)
    {
        if (IsOver)
            return;

        Object.SetActive(true);
        _cameraDirector.SetCameraToPosition(CameraPointType.CityPreview);
        _animation.Stop();
        _animation.Sample(CloudsAnimation, 0);
        IsVisible.Value = false;
        _uiMessenger.Raise(HideUIMessage);
    }

    void RunPresentation(SplashScreenHidedSignal signal)
    {
        if (IsOver)
            return;

        _wasPlayed = true;
        _animation.Play();
        _uiMessenger.Raise(CITY_PRESENTATION);
        if (_animation.Playing != null)
            return;

        // The clip is missing, so its events are handled here. Otherwise the clouds would never disappear.
        StartShowUI();
        MoveToCityCenter();
        AnimationEnd();
    }

    // ---- called by the clip ----

    public void StartShowUI() => IsVisible.Value = true;

    public void MoveToCityCenter()
    {
        bool isCameraMovedByTutorial =
            _playerAccountInfo.TutorialStep.Value != TutorialType.PreHard && _playerAccountInfo.IsNeedShowTutorHouses;
        if (isCameraMovedByTutorial)
            return; // The queue then waits until the player leaves the town.

        _cameraDirector.MoveToPosition(
            CameraPointType.CityCenter,
            OnCameraArrived,
            overrideTime: FlightTime,
            overrideEase: Ease.OutQuad
        );
    }

    // Called repeatedly, because it may be the element's turn only after the camera has arrived.
    void OnCameraArrived(CameraPointType point) => Clock.Every(RetryInterval, _mainScreenWaiterElement.Free, this);

    public void AnimationEnd() => Object.SetActive(false);
}
