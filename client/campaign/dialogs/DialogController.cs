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

    readonly Dictionary<string, List<DialogDTO>> _tutorialDialogs = [];
    readonly HashSet<DialogDTO> _unreadAdvice = [];

    /// <summary>
    /// Advice that was shown a second time, because the player had closed it too early. It is not shown a third time.
    /// </summary>
    readonly HashSet<DialogDTO> _repeatedAdvice = [];

    /// <summary>The dialogue of the open popup. <see cref="CurrentDialog"/> may already be the next one.</summary>
    DialogDTO _shownDialog;
    DialogPopupView _view;

    /// <summary>
    /// The UI event to raise when the dialogue ends. If empty, the UI goes back one screen. If another dialogue replaces
    /// that of a mission, the event is raised at the end of the other one, because the battle waits for this event.
    /// </summary>
    string _eventOnClose;
    IDisposable _timerDisposable;
    int _currentPhraseId;

    public DialogDTO CurrentDialog { get; private set; }

    /// <summary>
    /// Whether a dialogue has opened without a request of the player, and still shows its first phrase. The player may
    /// then want to tap on another element.
    /// </summary>
    public bool IsUnasked { get; private set; }

    /// <summary>Whether the dialogue is advice. It does not block taps on the screen behind it.</summary>
    public bool IsAdvice { get; private set; }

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
        _shownDialog = CurrentDialog;
        view.OnDialogClose += OnDialogClosed;
        view.OnDialogSkip += EndDialog;
        uiMessenger.Subscribe(DIALOGUE_NEXT, Next);
        PlayPhrase(0);
    }

    /// <summary>Whether the dialogue is advice that the player has not read yet.</summary>
    public bool IsUnread(DialogDTO dialog) => _unreadAdvice.Contains(dialog);

    public bool IsDialogPlaying() => _currentPhraseId < CurrentDialog?.Phrases?.Count;

    /// <summary>Always false, because every dialogue can be repeated.</summary>
    [Unused]
    public bool IsDialogWasPlayed(string dialogId) => false;

    public void EndDialog()
    {
        _currentPhraseId = CurrentDialog?.Phrases?.Count ?? 0; // Marks the dialogue as ended.
        string message = _eventOnClose;
        _eventOnClose = "";
        GameEventMessage.SendEvent(string.IsNullOrEmpty(message) ? GameEventMessage.Back : message);
    }

    public void Dispose()
    {
        _timerDisposable?.Dispose();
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
        CurrentDialog = dialog;
        bool isForQuietMoment = quietMoments.IsGiven;
        IsUnasked = isUnasked || isForQuietMoment;
        IsAdvice = isForQuietMoment && message == PLAY_DIALOG_HINT_POPUP;
        if (IsAdvice)
            _unreadAdvice.Add(dialog);

        // The delay of a dialogue that this one replaces continues, because its caller waits for the callback.
        _timerDisposable = Clock.After(Delay, RequestPopup);

        void RequestPopup()
        {
            bool hasLeftTown = isForQuietMoment && Node != TownNode;
            if (hasLeftTown)
            {
                // The dialogue waits until the player is back in the town.
                if (CurrentDialog == dialog)
                    CurrentDialog = null;
                quietMoments.Wait(() => Play(dialog, message, onRequested, isUnasked));
                return;
            }
            if (IsLeaveQuestionOpen)
            {
                // Tries again later, because the player is being asked whether to leave the battle.
                Play(dialog, message, onRequested, isUnasked);
                return;
            }

            if (!IsTooLate(message))
                uiMessenger.Raise(message);
            else if (CurrentDialog == dialog) // Otherwise, the code that waits continues after the newer dialogue.
                CancelDialog();
            else if (message == PLAY_DIALOG)
                _eventOnClose = ""; // No battle waits for it any more.
            onRequested?.Invoke();
        }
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

    /// <summary>Cancels the dialogue. The signal resumes the code that waits for its end.</summary>
    void CancelDialog()
    {
        CurrentDialog = null;
        _eventOnClose = "";
        gameMessenger.RaiseEvent(new DialogEndSignal());
    }

    // Ignores taps while a phrase appears, and those while the popup closes, which would end the dialogue again.
    void Next(UIMessage message)
    {
        if (IsDialogPlaying() && !_view.IsCurrentDialogAnimating)
            PlayPhrase(_currentPhraseId + 1);
    }

    void PlayPhrase(int index)
    {
        _currentPhraseId = index;
        IsUnasked &= index == 0; // After the first phrase, the player has noticed the dialogue.
        if (!IsDialogPlaying())
        {
            EndDialog();
            return;
        }

        var phrase = CurrentDialog.Phrases[index];
        gameMessenger.RaiseEvent(new PlayDialogPhraseSignal(phrase.Content));
        _view.PlayNextPhrase(phrase);
    }

    void OnDialogClosed()
    {
        var dialog = _shownDialog;
        bool isClosedUnread = _view.IsCurrentDialogAnimating && _unreadAdvice.Contains(dialog);
        bool mustRepeat = isClosedUnread && _repeatedAdvice.Add(dialog); // only once

        _currentPhraseId = int.MaxValue; // Marks the dialogue as ended, because the player may have closed it early.
        ReleaseView();
        if (mustRepeat)
        {
            quietMoments.Wait(() => PlayDialogHint(dialog));
            return;
        }

        _unreadAdvice.Remove(dialog);
        gameMessenger.RaiseEvent(new DialogEndSignal());
    }

    void ReleaseView()
    {
        if (_view == null)
            return;
        _view.OnDialogClose -= OnDialogClosed;
        _view.OnDialogSkip -= EndDialog;
        _view = null;
        uiMessenger.Unsubscribe(DIALOGUE_NEXT, Next);
    }
}
