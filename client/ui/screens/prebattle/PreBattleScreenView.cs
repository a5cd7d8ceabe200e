namespace Korvo.UI.Window;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Presentation;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The interface while the player places his heroes: their cards, the class triangle, the speed buttons, and the start
/// button.
/// </summary>
public sealed class PreBattleScreenView : BaseWindow
{
    const string PVP_ANIMATOR_TRIGGER = "PvP";
    const string MODIFICATION_ANIMATOR_TRIGGER = "Modification";
    const string DEFAULT_ANIMATOR_TRIGGER = "Default";
    const float SlideSeconds = 0.2f;

    [Authored]
    RectTransform _windowRect;

    [Authored]
    RectTransform _contentRect;

    [Authored]
    RectTransform _buttonSafeAreaRect;

    /// <summary>
    /// How much larger than the window its content is while the window is hidden. This moves the controls out of view.
    /// </summary>
    [Authored]
    Vector2 _hideSizeOffset;

    [Authored]
    Button _battleButton;

    [Authored]
    Button _buttonSpeedNormal;

    [Authored]
    Button _buttonSpeedFaster;

    [Authored]
    Button _buttonSpeedFastest;

    [Authored]
    CanvasGroup _buttonSpeedRect;

    /// <summary>The glow of the class triangle, which the tutorial shows.</summary>
    [Authored]
    SceneObject _knbGlow;

    [Authored]
    SceneObject _knbGlowBlue;

    [Authored]
    SceneObject _knbBlue;

    [Authored]
    Animator _animator;

    [Authored]
    ReturnedScrollRect _heroesScroll;

    [Authored]
    float _cardWidth;

    [Authored]
    Row _unitsScrollContentGroup;

    [Authored]
    SceneObject _unitScrollDynamicBorder;

    BattleMessenger _battleMessenger;
    IPlayerBattleUnitSpawner _unitSpawner;
    GhostsController _ghosts;
    BattleSpeedController _speedController;
    BattleInviteCallbackModel _invite;
    RemoteBattleModel _battleModel;
    BattleModificationsModel _modifications;
    CameraDirector _cameraDirector;
    NotificationController _notifications;

    Sequence _slide;
    string _lastBattleModification = "";
    IDisposable _confirmation;

    [Inject]
    void ConstructPreBattle(
        BattleMessenger battleMessenger,
        IPlayerBattleUnitSpawner unitSpawner,
        GhostsController ghosts,
        BattleSpeedController speedController,
        BattleInviteCallbackModel invite,
        RemoteBattleModel battleModel,
        BattleModificationsModel modifications,
        CameraDirector cameraDirector,
        NotificationController notifications
    )
    {
        _battleMessenger = battleMessenger;
        _unitSpawner = unitSpawner;
        _ghosts = ghosts;
        _speedController = speedController;
        _invite = invite;
        _battleModel = battleModel;
        _modifications = modifications;
        _cameraDirector = cameraDirector;
        _notifications = notifications;
    }

    Button[] SpeedButtons => [_buttonSpeedNormal, _buttonSpeedFaster, _buttonSpeedFastest];

    protected override void Created()
    {
        var hiddenSize = _windowRect.SizeDelta + _hideSizeOffset;
        _buttonSafeAreaRect.SizeDelta = hiddenSize;
        _contentRect.SizeDelta = hiddenSize;
        base.Created();

        _uiMessenger.Subscribe(BATTLE_SPEED_NORMAL, _ => BattleSpeedChanged(1)).AddTo(Object);
        _uiMessenger.Subscribe(BATTLE_SPEED_FASTER, _ => BattleSpeedChanged(2)).AddTo(Object);
        _uiMessenger.Subscribe(BATTLE_SPEED_FASTEST, _ => BattleSpeedChanged(3)).AddTo(Object);
        _speedController.PreBattleSpeed.Subscribe(BattleSpeedChanged).AddTo(Object);
        // Without premium, the player has no speed buttons, so an earlier choice must not last.
        if (!_battleModel.IsPremiumActive)
            Raise(BATTLE_SPEED_NORMAL);
    }

    protected override void Started()
    {
        base.Started();
        _heroesScroll.IsElementHeld = () => _ghosts.Ghosts.Any(ghost => ghost.IsSelected);
        _battleMessenger.Subscribe<BattleStartAnswerSignal>(BattleStartedAnswer).AddTo(Object);
        _battleMessenger.Subscribe<NewRoundSignal>(_ => SetButtonsInteractable(isInteractable: true)).AddTo(Object);
        _gameMessenger.Subscribe<ShowBattleScreenEndSignal>(_ => OnCameraChanged()).AddTo(Object);

        bool hasCameraArrived = _cameraDirector is { CurrentPoint: CameraPointType.BattlePrepare, InAnimation: false };
        if (hasCameraArrived)
            OnCameraChanged();
        VantorLog.Log(LogCategory.UI, "Subscribe ShowBattleScreenEndSignal");
    }

    /// <summary>The list of cards scrolls only if it is too long, and not while a hero is dragged out of it.</summary>
    protected override void Frame()
    {
        bool isScrollNeeded = IsNeedActivateUnitScroll();
        _heroesScroll.AcceptsInput = isScrollNeeded && !_ghosts.CurrentGhost;
        _unitScrollDynamicBorder.SetActive(isScrollNeeded && _heroesScroll.NormalizedPosition.X < 0.99f);
    }

    bool IsNeedActivateUnitScroll()
    {
        int cards = _battleModel.DeckModel.Units.Count;
        var row = _unitsScrollContentGroup;
        float width = cards * _cardWidth + row.Spacing.X * (cards - 1) + row.Padding.Left + row.Padding.Right;
        return width >= _heroesScroll.VisibleRect.Width;
    }

    void BattleSpeedChanged(int speed)
    {
        if (speed is < 1 or > 3)
            return;
        foreach (var (index, button) in SpeedButtons.Index())
            button.Object.SetActive(index + 1 == speed);
    }

    /// <summary>Called when the camera has arrived. Shows a banner for PvP or a new battle modification.</summary>
    void OnCameraChanged()
    {
        VantorLog.Log(LogCategory.UI, "Trigger ShowBattleScreenEndSignal");
        if (_invite.IsPvP)
        {
            _animator.SetTrigger(PVP_ANIMATOR_TRIGGER);
            return;
        }

        bool isModificationNew =
            _modifications.IsHaveBattleModification.Value
            && _modifications.MainModification.Id != _lastBattleModification;
        if (isModificationNew)
        {
            _lastBattleModification = _modifications.MainModification.Id;
            _animator.SetTrigger(MODIFICATION_ANIMATOR_TRIGGER);
        }
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Slide(_windowRect.SizeDelta).Insert(SlideSeconds, _buttonSpeedRect.FadeTo(1, SlideSeconds));
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        var hiddenSize = _windowRect.SizeDelta + _hideSizeOffset;
        Slide(hiddenSize).Insert(0, _buttonSpeedRect.FadeTo(0, SlideSeconds));
        _animator.SetTrigger(DEFAULT_ANIMATOR_TRIGGER);
        // Closes the question. In PvP, the battle may have started because the time was up.
        _confirmation?.Dispose();
    }

    /// <summary>Slides the window in or out by changing the size of its parts.</summary>
    Sequence Slide(Vector2 size)
    {
        _slide?.Kill();
        _slide = new Sequence()
            .OwnedBy(this)
            .Unscaled()
            .Insert(0, _contentRect.ResizeTo(size, SlideSeconds))
            .Insert(0, _buttonSafeAreaRect.ResizeTo(size, SlideSeconds));
        return _slide;
    }

    public void StartBattle()
    {
        bool wasPlacingHero = _ghosts.CurrentGhost is { IsGhostOnField: false };
        _ghosts.CancelSelection();

        if (ShouldPlaceMoreHeroes())
            _confirmation = DialogWindow.Instance.ShowDialogYesNo(
                "message.start_battle_without_unit_title",
                "message.start_battle_without_unit",
                onOk: SendStart,
                onCancel: null
            );
        else if (wasPlacingHero && _battleModel.DeckModel.HasRoom)
            _notifications.ShowToast("pre_battle.hint"); // Only a hint: the next click starts the battle.
        else
            SendStart();
    }

    /// <summary>
    /// Whether the player could place more heroes, and may need them. False if he has placed none, because then the
    /// server refuses to start.
    /// </summary>
    bool ShouldPlaceMoreHeroes()
    {
        var deck = _battleModel.DeckModel;
        bool isMuchStronger = deck.PlacedPower >= 2f * _battleModel.EnemyPower.Value;
        return deck.Placed.Any() && _unitSpawner.CanSpawnAdditionalUnits() && !isMuchStronger;
    }

    /// <summary>
    /// Asks the server to start the fight. Until it replies, the buttons are disabled and the ghosts cannot be moved. If
    /// the connection is lost, the client starts again, with a new screen.
    /// </summary>
    void SendStart()
    {
        SetButtonsInteractable(isInteractable: false);
        _battleMessenger.RaiseEvent(new BattleTryStartBattle());
    }

    void BattleStartedAnswer(BattleStartAnswerSignal answer) => SetButtonsInteractable(!answer.IsCorrect);

    void SetButtonsInteractable(bool isInteractable)
    {
        foreach (var button in SpeedButtons.Append(_battleButton))
            button.Interactable = isInteractable;
    }

    public void AnimateKNBGlow() => ShowGlow(isShown: true);

    public void StopAnimateKNBGlow() => ShowGlow(isShown: false);

    void ShowGlow(bool isShown)
    {
        foreach (var part in new[] { _knbGlow, _knbGlowBlue, _knbBlue })
            part.SetActive(isShown);
    }

    public override bool HandleBackButton()
    {
        Raise(BATTLE_BACK);
        return true;
    }
}
