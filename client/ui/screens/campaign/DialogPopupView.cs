namespace Korvo.UI.Windows;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The window of a dialogue. <see cref="DialogController"/> passes it the phrases one by one.</summary>
public sealed partial class DialogPopupView : BaseWindow
{
    /// <summary>Seconds for which a new phrase ignores taps.</summary>
    const float DIALOG_WAITING_TIME = 0.5f;

    /// <summary>Seconds for which a phrase that appears unasked ignores taps, so that the player notices it.</summary>
    const float TimeToNotice = 1.5f;

    [Authored("phrase")]
    SceneObject _dialogObject;

    [Authored("skip")]
    SceneObject _skipButton;

    [Authored("next")]
    Button _nextDialogButton;

    /// <summary>Shown when a tap leads to the next phrase.</summary>
    [Authored("prompt")]
    SceneObject _nextPhraseObject;

    [Authored("left")]
    DialogView _leftSideView;

    [Authored("right")]
    DialogView _rightSideView;

    // For speakers at the borders of the screen. No dialogue has one yet.
    [Authored("borderLeft"), Optional]
    DialogView _leftBorderSideView;

    [Authored("borderRight"), Optional]
    DialogView _rightBorderSideView;

    [Authored("background")]
    ImageComponent _backgroundImage;

    readonly Dictionary<CharacterPositionType, DialogView> _dialogViews = [];
    DialogController _dialogController;
    TimeoutsStorage _timeouts;
    DialogView _currentView;
    DialogPhraseDTO _currentPhrase;
    IDisposable _waitTimer;
    bool _dialogWaiting;

    /// <summary>Whether the window shows advice, which does not block the game.</summary>
    bool _isAdvice;

    /// <summary>Whether the player has confirmed that he wants to skip the dialogue.</summary>
    bool _isTrySkipDialog;

    /// <summary>Whether the window is registered with the controller.</summary>
    bool _isBound;

    public event Action OnDialogClose;
    public event Action OnDialogSkip;

    public bool IsCurrentDialogAnimating => _dialogWaiting || _currentView && _currentView.IsDialogAnimating;

    [Inject]
    void Construct(DialogController dialogController, TimeoutsStorage timeouts)
    {
        _dialogController = dialogController;
        _timeouts = timeouts;
        _uiMessenger.Subscribe(DIALOGUE_SKIP, _ => _isTrySkipDialog = true).AddTo(Object);
    }

    protected override void Created()
    {
        base.Created();
        _dialogViews[CharacterPositionType.left] = _leftSideView;
        _dialogViews[CharacterPositionType.right] = _rightSideView;
        if (_leftBorderSideView)
            _dialogViews[CharacterPositionType.border_left] = _leftBorderSideView;
        if (_rightBorderSideView)
            _dialogViews[CharacterPositionType.border_right] = _rightBorderSideView;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        var dialog = _dialogController.CurrentDialog;
        bool hasBackground = !string.IsNullOrEmpty(dialog?.BackgroundId);
        _backgroundImage.Object.SetActive(hasBackground);
        if (hasBackground)
            _backgroundImage.SetOutput(dialog.BackgroundId);

        _isAdvice = _dialogController.IsAdvice;
        _nextDialogButton.GetComponent<HitArea>().RaycastTarget = !_isAdvice;
        PrepareFades(dialog);
    }

    // Registers with the controller each time the window appears, because it may show several dialogues.
    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        if (_isBound)
            return; // The window was still fading out when it was shown again.

        _isBound = true;
        _isTrySkipDialog = false; // The message also reaches the hidden windows of other dialogues.
        _dialogController.SetView(this);
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        StopFading();
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        _isBound = false;
        OnDialogClose?.Invoke();
    }

    public void PlayNextPhrase(DialogPhraseDTO phrase)
    {
        ChangeSkipButtonVisible(!phrase.NotSkipable);
        _currentPhrase = phrase;
        SelectView(phrase.CharacterPosition);
        _currentView.SetPortrait(phrase.CharacterId, onLoaded: null);
        _currentView.SetPortraitModifiers(
            phrase.CharacterPositionOffsetX,
            phrase.CharacterPositionOffsetY,
            phrase.CharacterScale
        );
        _currentView.UpdateNameBack(phrase.IsAlly);
        ShowText();

        SetWaiting(isWaiting: true);
        _waitTimer?.Dispose();
        float wait = _dialogController.IsUnasked ? TimeToNotice : DIALOG_WAITING_TIME;
        _waitTimer = Clock.After(wait, () => SetWaiting(isWaiting: false), this, unscaled: true);
    }

    /// <summary>Shows only the view of the speaker at this position.</summary>
    void SelectView(CharacterPositionType position)
    {
        // The views at the border are optional.
        var replacement = position == CharacterPositionType.border_right ? _rightSideView : _leftSideView;
        _currentView = _dialogViews.GetValueOrDefault(position, replacement);
        foreach (var view in _dialogViews.Values)
        {
            view.Object.SetActive(view == _currentView);
            view.HeroPortrait.Object.SetActive(view == _currentView);
            view.TextObject.SetActive(view == _currentView);
        }

        var block = _dialogObject.Rect;
        if (position is CharacterPositionType.left or CharacterPositionType.right)
        {
            block.AnchorMax = new(0.5f, 0);
            block.AnchorMin = block.AnchorMax;
            block.Pivot = block.AnchorMax;
        }
        block.AnchoredPosition = block.AnchoredPosition with { X = 0 };
    }

    public void ChangeSkipButtonVisible(bool isVisible) => _skipButton.SetActive(isVisible);

    public void SkipDialog()
    {
        // The popup has an option not to ask again for a while.
        if (_timeouts.IsEnded(TimeoutType.SkipDialog))
            Raise(SHOW_DIALOG_SKIP_POPUP);
        else
            OnDialogSkip?.Invoke();
    }

    /// <summary>Lets a tap close the advice. It also has its usual effect.</summary>
    protected override void Frame()
    {
        if (PlayerInput.WasPointerReleased && !_dialogWaiting && _isAdvice)
            Clock.NextFrame(GoBackIfOpen, this);
    }

    public override bool HandleBackButton()
    {
        if (_dialogController.IsDialogPlaying())
            return true;

        bool fadesOutFirst = _isNeedFadeOut && !_isFadeOutInProgress;
        if (!fadesOutFirst)
            return base.HandleBackButton();
        FadeOut(); // closes the window at its end
        return true;
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);

        // The player can open another window over advice.
        if (IsCovered && _isAdvice)
        {
            _waitTimer?.Dispose(); // So the controller still counts the phrase as unread when the window closes.
            GoBackIfOpen();
        }

        // A confirmed skip waits until the popup with the question has closed.
        bool hasTransitionEnded = !message.isStarted;
        bool isOnTopAgain = hasTransitionEnded && IsUsedBy(message.Node);
        if (_isTrySkipDialog && isOnTopAgain)
        {
            _isTrySkipDialog = false;
            Clock.NextFrame(() => OnDialogSkip?.Invoke(), this);
        }
    }

    protected override void OnLocalizationUpdate(LocalizationUpdateSignal signal)
    {
        base.OnLocalizationUpdate(signal);
        if (_currentPhrase != null)
            ShowText();
    }

    void SetWaiting(bool isWaiting)
    {
        _dialogWaiting = isWaiting;
        _nextPhraseObject.SetActive(!isWaiting);
    }

    void ShowText()
    {
        _currentView.GeneralText.Text = _currentPhrase.Content.Translate();
        string speaker = _currentPhrase.CharacterName;
        if (string.IsNullOrEmpty(speaker))
            speaker = _currentPhrase.CharacterId;
        _currentView.SetName(speaker.Translate());
    }
}
