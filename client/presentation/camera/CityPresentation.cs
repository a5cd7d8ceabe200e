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
/// The city's opening: the camera waits above the clouds until the loading screen has gone, they part, and it flies in.
/// Whatever waits for the main screen waits until then, and rewards until the interface can be seen.
/// </summary>
public sealed class CityPresentation : Component, IUIVisibleChangerController, IHaveSounds
{
    const string CloudsAnimation = "CloudsAnimation";
    const string HideUIMessage = "CityPresentationHideUI";
    const float FlightTime = 0.5f;
    const float RestTime = 0.5f;

    [Authored("animation")]
    ClipPlayer _animation;
    bool _playOneTime = true;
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
        _mainScreenWaiterElement = mainScreenWaiter.AddWaitElement(MainScreenOrder.Arrival, HoldQueue, true);
        _heldRewards = rewards;
        rewards.TryPauseQueue();
        IsVisible.OnlySubscribe(_ => ReleaseRewards());
        gameMessenger.Subscribe<SceneLoadedSignal>(ResetPresentation).AddTo(Object);
        gameMessenger.Subscribe<SplashScreenHidedSignal>(RunPresentation).AddTo(Object);
        uiMessenger.Subscribe(CITY_SHOW_UI, _ => IsVisible.Value = true).AddTo(Object);
        uiMessenger.Subscribe(CITY_HIDE_UI, _ => IsVisible.Value = false).AddTo(Object);
    }

    [Unused]
    public EventReference[] GetEvents() => AudioManager.GetEventReferencesFieldsValue(this);

    // The place in the queue is given back even if it counts as free: it may not have had its turn yet, and would then
    // hold the queue for ever.
    protected override void Destroyed()
    {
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
    /// What the queue runs at the flight's turn. It does nothing, and so holds the queue until the camera has arrived.
    /// </summary>
    static void HoldQueue(MainScreenWaiter.MainScreenWaiterElement element) { }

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
        // Without its clip the clouds would stay for ever.
        StartShowUI();
        MoveToCityCenter();
        AnimationEnd();
    }

    // ---- called by the clip ----

    public void StartShowUI() => IsVisible.Value = true;

    public void MoveToCityCenter()
    {
        // During this part of the tutorial, the tutorial itself leads the camera.
        if (_playerAccountInfo.TutorialStep.Value != TutorialType.PreHard && _playerAccountInfo.IsNeedShowTutorHouses)
            return;
        _cameraDirector.MoveToPosition(
            CameraPointType.CityCenter,
            Arrived,
            overrideTime: FlightTime,
            overrideEase: Ease.OutQuad
        );
    }

    // Again and again, since its turn in the queue may come later than this.
    void Arrived(CameraPointType point) => Clock.Every(RestTime, _mainScreenWaiterElement.Free, this);

    public void AnimationEnd() => Object.SetActive(false);
}
