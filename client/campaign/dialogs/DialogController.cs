namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Tutorial;
using Korvo.UI.Windows;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Starts the dialogues of missions and of the tutorial, and shows their phrases one by one. Hints are short dialogues.
/// If they can wait, they appear in a quiet moment (<see cref="QuietMoments"/>), and are then called advice.
/// </summary>
public sealed class DialogController(
    GameMessenger gameMessenger,
    UIMessenger uiMessenger,
    DynamicConfig config,
    CampaignStorage campaignStorage,
    SpecialReactiveProperty<SceneCanvas> sceneCanvas,
    QuietMoments quietMoments
) : IDisposable
{
    const float Delay = 0.5f;
    const string TownNode = "TownScreenNode";

    /// <summary>A dialogue, and how its popup opens.</summary>
    /// <param name="Message">The UI message that opens the popup.</param>
    /// <param name="IsForQuietMoment">Whether <see cref="QuietMoments"/> has chosen the time for it.</param>
    sealed record Request(DialogDTO Dialog, string Message, Action OnRequested, bool IsUnasked, bool IsForQuietMoment)
    {
        public bool IsAdvice => IsForQuietMoment && Message == PLAY_DIALOG_HINT_POPUP;
    }

    /// <summary>The dialogues from <see cref="AddTutorialDialog"/>, by the id of their mission.</summary>
    readonly Dictionary<string, List<DialogDTO>> _tutorialDialogs = [];
    readonly UnreadAdvice _unreadAdvice = new();

    /// <summary>
    /// The delays before the popups open. A newer dialogue does not end them, because callers wait for their callbacks.
    /// </summary>
    readonly CompositeDisposable _timerDisposable = new();

    /// <summary>The latest request, whose dialogue the next popup will show.</summary>
    Request _requested;

    /// <summary>The request whose dialogue the open popup shows; null if none is open.</summary>
    Request _shown;
    DialogPopupView _view;

    /// <summary>The index of the phrase that the popup shows.</summary>
    int _currentPhraseId;

    /// <summary>
    /// The UI event to raise when the dialogue ends. If empty, the UI goes back one screen. If another dialogue replaces
    /// that of a mission, the event is raised at the end of the other one, because the battle waits for this event.
    /// </summary>
    string _eventOnClose;

    /// <summary>The dialogue that was requested last. Its popup may not be open yet, or have closed again.</summary>
    public DialogDTO CurrentDialog => _requested?.Dialog;

    /// <summary>Whether <see cref="CurrentDialog"/> is advice. It does not block taps on the screen behind it.</summary>
    public bool IsAdvice => _requested is { IsAdvice: true };

    /// <summary>
    /// Whether a dialogue has opened without a request of the player, and still shows its first phrase. The player may
    /// then want to tap on another element.
    /// </summary>
    public bool IsUnasked => _currentPhraseId == 0 && _shown is { IsUnasked: true };

    /// <summary>Starts the mission's dialogue for this trigger. Returns false if there is none.</summary>
    public bool PlayDialogIfHas(IMission mission, DialogTrigger trigger, string eventOnClose)
    {
        var dialog = mission == null ? null : FindDialog(mission, trigger);
        if (dialog is not { Phrases.Count: > 0 })
            return false;

        _eventOnClose = eventOnClose;
        PlayDialog(dialog, isPopup: false, waitCallback: null);
        return true;
    }

    /// <param name="waitCallback">
    /// Called after the popup was requested. Also called if the dialogue is cancelled because it is too late for it.
    /// </param>
    /// <param name="isUnasked">See <see cref="IsUnasked"/>. Always true in a quiet moment.</param>
    public void PlayDialog(DialogDTO dialog, bool isPopup, Action waitCallback, bool isUnasked = false) =>
        Play(dialog, isPopup ? PLAY_DIALOG_POPUP : PLAY_DIALOG, waitCallback, isUnasked);

    public void PlayDialogHint(DialogDTO dialog) =>
        Play(dialog, PLAY_DIALOG_HINT_POPUP, onRequested: null, isUnasked: false);

    [Unused]
    public void AddTutorialDialog(string missionId, DialogDTO dialog)
    {
        if (!_tutorialDialogs.TryAdd(missionId, [dialog]))
            _tutorialDialogs[missionId].Add(dialog);
    }

    /// <summary>Called when the popup has opened. Shows the first phrase in it.</summary>
    public void SetView(DialogPopupView view)
    {
        ReleaseView();
        _view = view;
        _shown = _requested;
        view.OnDialogClose += OnDialogClosed;
        view.OnDialogSkip += EndDialog;
        uiMessenger.Subscribe(DIALOGUE_NEXT, Next);
        PlayPhrase(0);
    }

    /// <summary>Whether a dialogue is requested or shown, and has not ended.</summary>
    public bool IsDialogPlaying() => _currentPhraseId < PhraseCount;

    int PhraseCount => (_shown ?? _requested)?.Dialog.Phrases?.Count ?? 0;

    /// <summary>Always false, because every dialogue can be repeated.</summary>
    [Unused]
    public bool IsDialogWasPlayed(string dialogId) => false;

    public void EndDialog()
    {
        _currentPhraseId = PhraseCount; // Further taps do nothing while the popup closes.
        string message = _eventOnClose;
        _eventOnClose = "";
        if (!string.IsNullOrEmpty(message))
            GameEventMessage.SendEvent(message);
        else if (_view.OrNull()?.HandleBackButton() != true) // True if the popup fades out and closes later.
            GameEventMessage.SendBack();
    }

    public void Dispose()
    {
        _timerDisposable.Dispose();
        ReleaseView();
    }

    DialogDTO FindDialog(IMission mission, DialogTrigger trigger)
    {
        var ids = FindMission(mission)?.Dialogs ?? [];
        var ownDialogs = ids.Select(config.DialogsMap.GetValueOrDefault);
        var tutorialDialogs = _tutorialDialogs.GetValueOrDefault(mission.MissionId ?? "", []);
        return ownDialogs.Concat(tutorialDialogs).FirstOrDefault(dialog => dialog?.Trigger == trigger);
    }

    // Citizens' missions are not on the map, so the storage does not contain them. The parameter is used directly.
    BaseMission FindMission(IMission mission) =>
        mission.GetMissionType() == MissionTypes.SMALL_QUEST_MISSION
            ? mission as BaseMission
            : campaignStorage.FindMissionByName(mission.MissionId);

    void Play(DialogDTO dialog, string message, Action onRequested, bool isUnasked)
    {
        bool isForQuietMoment = quietMoments.IsGiven;
        _requested = new(dialog, message, onRequested, isUnasked || isForQuietMoment, isForQuietMoment);
        if (_shown == null)
            _currentPhraseId = 0;
        if (_requested.IsAdvice)
            _unreadAdvice.Add(dialog);
        OpenPopupLater(_requested);
    }

    void OpenPopupLater(Request request) => _timerDisposable.Add(Clock.After(Delay, () => OpenPopup(request)));

    /// <summary>Opens the popup now or later, or cancels the dialogue.</summary>
    void OpenPopup(Request request)
    {
        bool hasLeftTown = request.IsForQuietMoment && Node != TownNode;
        if (hasLeftTown)
        {
            Postpone(request);
            return;
        }
        if (IsLeaveQuestionOpen)
        {
            OpenPopupLater(request); // The player is being asked whether to leave the battle.
            return;
        }

        if (IsTooLate(request.Message))
            CancelDialog(request);
        else
            uiMessenger.Raise(request.Message);
        request.OnRequested?.Invoke();
    }

    /// <summary>Plays the dialogue in the next quiet moment.</summary>
    void Postpone(Request request)
    {
        if (request == _requested)
            _requested = null;
        quietMoments.Wait(() => Play(request.Dialog, request.Message, request.OnRequested, request.IsUnasked));
    }

    void CancelDialog(Request request)
    {
        bool isReplaced = request != _requested; // by a newer dialogue, which is not cancelled
        if (!isReplaced || request.Message == PLAY_DIALOG)
            _eventOnClose = ""; // No battle waits for it any more.
        if (isReplaced)
            return;

        _requested = null;
        gameMessenger.RaiseEvent(new DialogEndSignal()); // resumes the code that waits for its end
    }

    string Node => sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node?.Name;

    bool IsLeaveQuestionOpen => Node == "BattleClosePopupNode";

    bool IsTooLate(string message) =>
        message switch
        {
            PLAY_DIALOG => _eventOnClose == BATTLE_PREPARE && IsBattleOver,
            PLAY_DIALOG_HINT_POPUP => IsBattleLoading || IsBattleOver,
            _ => IsBattleLoading,
        };

    /// <summary>Whether a battle is loading. Closing a dialogue would then leave the battle.</summary>
    bool IsBattleLoading => Node == "BattleLoadingNode";

    /// <summary>Whether the battle has ended. It is then too late for a dialogue before the next round.</summary>
    bool IsBattleOver => Node is "BattleLeavingNode" or "BattleWinNode" or "BattleLoseNode";

    // Ignores taps while a phrase appears, and those while the popup closes, which would end the dialogue again.
    void Next(UIMessage message)
    {
        if (!IsDialogPlaying() || _view.IsCurrentDialogAnimating)
            return;

        // If a newer dialogue uses the same popup, the popup stays open and continues with it.
        bool isReplaced = _requested != null && _requested != _shown;
        if (isReplaced)
            _shown = _requested;
        PlayPhrase(isReplaced ? 0 : _currentPhraseId + 1);
    }

    void PlayPhrase(int index)
    {
        _currentPhraseId = index;
        if (!IsDialogPlaying())
        {
            EndDialog();
            return;
        }

        var phrase = _shown.Dialog.Phrases[index];
        gameMessenger.RaiseEvent(new PlayDialogPhraseSignal(phrase.Content));
        _view.PlayNextPhrase(phrase);
    }

    void OnDialogClosed()
    {
        var dialog = _shown?.Dialog;
        bool isTooEarly = _view.IsCurrentDialogAnimating;
        // Marks the dialogue as ended, because the player may have closed it early. A newer one has not begun yet.
        _currentPhraseId = _requested == _shown ? int.MaxValue : 0;
        ReleaseView();

        if (_unreadAdvice.Close(dialog, isTooEarly))
            quietMoments.Wait(() => PlayDialogHint(dialog)); // It has not ended before the player has read it.
        else
            gameMessenger.RaiseEvent(new DialogEndSignal());
    }

    void ReleaseView()
    {
        if (_view == null)
            return;
        _view.OnDialogClose -= OnDialogClosed;
        _view.OnDialogSkip -= EndDialog;
        _view = null;
        _shown = null;
        uiMessenger.Unsubscribe(DIALOGUE_NEXT, Next);
    }
}
