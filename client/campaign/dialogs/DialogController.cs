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

/// <summary>Picks what characters have to say around a battle, and feeds it to their window phrase by phrase.</summary>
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
    const string Town = "TownScreenNode";

    readonly Dictionary<string, List<DialogDTO>> _tutorialDialogs = [];

    /// <summary>Words of advice that are still to be read.</summary>
    readonly HashSet<DialogDTO> _unread = [];

    /// <summary>Those that were left unread once. The next time they count as read.</summary>
    readonly HashSet<DialogDTO> _repeated = [];

    /// <summary>What the window shows; another may be on its way already.</summary>
    DialogDTO _shown;
    DialogPopupView _view;

    /// <summary>What is raised when the dialogue closes. Without it, the end of a dialogue is a step back.</summary>
    string _eventOnClose;
    IDisposable _timerDisposable;
    int _currentPhraseId;

    public DialogDTO CurrentDialog { get; private set; }

    /// <summary>It comes in a quiet moment, when the player may be about to do something else.</summary>
    public bool IsUnasked { get; private set; }

    /// <summary>An unasked word that is no lesson: whoever is about to do something else may do it.</summary>
    public bool IsAdvice { get; private set; }

    /// <summary>False if there is nothing to say; the caller then goes on by himself.</summary>
    public bool PlayDialogIfHas(IMission mission, DialogTrigger trigger, string eventOnClose)
    {
        if (mission == null || Find(mission, trigger) is not { Phrases.Count: > 0 } dialog)
            return false;
        _eventOnClose = eventOnClose;
        PlayDialog(dialog, false, null);
        return true;
    }

    /// <param name="waitCallback">Is called when the window has been asked for.</param>
    public void PlayDialog(DialogDTO dialog, bool isPopup, Action waitCallback) =>
        Play(dialog, isPopup ? PLAY_DIALOG_POPUP : PLAY_DIALOG, waitCallback);

    public void PlayDialogHint(DialogDTO dialog) => Play(dialog, PLAY_DIALOG_HINT_POPUP, null);

    [Unused]
    public void AddTutorialDialog(string missionId, DialogDTO dialog)
    {
        if (!_tutorialDialogs.TryAdd(missionId, [dialog]))
            _tutorialDialogs[missionId].Add(dialog);
    }

    /// <summary>The window is there: the phrases begin.</summary>
    public void SetView(DialogPopupView view)
    {
        ReleaseView();
        _view = view;
        _shown = CurrentDialog;
        view.OnDialogClose += Closed;
        view.OnDialogSkip += EndDialog;
        uiMessenger.Subscribe(DIALOGUE_NEXT, Next);
        PlayPhrase(0);
    }

    public bool IsUnread(DialogDTO word) => _unread.Contains(word);

    public bool IsDialogPlaying() => _currentPhraseId < CurrentDialog?.Phrases?.Count;

    /// <summary>A dialogue is played whenever its moment comes, so none is remembered.</summary>
    [Unused]
    public bool IsDialogWasPlayed(string dialogId) => false;

    public void EndDialog()
    {
        _currentPhraseId = CurrentDialog?.Phrases?.Count ?? 0;
        string message = _eventOnClose;
        _eventOnClose = "";
        GameEventMessage.SendEvent(string.IsNullOrEmpty(message) ? GameEventMessage.Back : message);
    }

    public void Dispose()
    {
        _timerDisposable?.Dispose();
        ReleaseView();
    }

    DialogDTO Find(IMission mission, DialogTrigger trigger) =>
        (RecordOf(mission)?.Dialogs ?? [])
            .Select(config.DialogsMap.GetValueOrDefault)
            .Concat(_tutorialDialogs.GetValueOrDefault(mission.MissionId ?? "", []))
            .FirstOrDefault(dialog => dialog?.Trigger == trigger);

    // A citizen's battle lies on no map.
    BaseMission RecordOf(IMission mission) =>
        mission.GetMissionType() == MissionTypes.SMALL_QUEST_MISSION
            ? mission as BaseMission
            : campaignStorage.FindMissionByName(mission.MissionId);

    void Play(DialogDTO dialog, string message, Action then)
    {
        CurrentDialog = dialog;
        bool isForQuietMoment = quietMoments.IsGiven;
        IsUnasked = isForQuietMoment;
        IsAdvice = isForQuietMoment && message == PLAY_DIALOG_HINT_POPUP;
        if (IsAdvice)
            _unread.Add(dialog);
        _timerDisposable = Clock.After(
            Delay,
            () =>
            {
                if (isForQuietMoment && Node != Town)
                {
                    // The player has opened something meanwhile, and would be disturbed there.
                    CurrentDialog = null;
                    quietMoments.Wait(() => Play(dialog, message, then));
                    return;
                }
                if (IsLeavingAsked)
                {
                    // Who is asked whether to leave answers first.
                    Play(dialog, message, then);
                    return;
                }
                if (IsTooLate(message))
                    Drop();
                else
                    uiMessenger.Raise(message);
                then?.Invoke();
            }
        );
    }

    string Node => sceneCanvas.Value.OrNull()?.ViewCreator.GetLastNodeMessage()?.Node?.Name;

    bool IsLeavingAsked => Node == "BattleClosePopupNode";

    bool IsTooLate(string message) =>
        message switch
        {
            PLAY_DIALOG => _eventOnClose == BATTLE_PREPARE && IsBattleOver,
            PLAY_DIALOG_HINT_POPUP => IsBattleLoading || IsBattleOver,
            _ => IsBattleLoading,
        };

    /// <summary>
    /// Over that screen nobody could answer, and the way back from the dialogue would lead out of the battle.
    /// </summary>
    bool IsBattleLoading => Node == "BattleLoadingNode";

    /// <summary>
    /// The dialogue would lead to a round where no result comes any more, or explain what is no longer there.
    /// </summary>
    bool IsBattleOver => Node is "BattleLeavingNode" or "BattleWinNode" or "BattleLoseNode";

    /// <summary>A battle has begun or ended before the window could open; whoever waits for the end goes on.</summary>
    void Drop()
    {
        CurrentDialog = null;
        _eventOnClose = "";
        gameMessenger.RaiseEvent(new DialogEndSignal());
    }

    // A tap while the window is leaving must not end the dialogue a second time.
    void Next(UIMessage message)
    {
        if (IsDialogPlaying() && !_view.IsCurrentDialogAnimating)
            PlayPhrase(_currentPhraseId + 1);
    }

    void PlayPhrase(int index)
    {
        _currentPhraseId = index;
        IsUnasked &= index == 0; // Whoever has tapped on listens.
        if (!IsDialogPlaying())
        {
            EndDialog();
            return;
        }
        var phrase = CurrentDialog.Phrases[index];
        gameMessenger.RaiseEvent(new PlayDialogPhraseSignal(phrase.Content));
        _view.PlayNextPhrase(phrase);
    }

    void Closed()
    {
        var word = _shown;
        bool isLeftUnread = _view.IsCurrentDialogAnimating && _unread.Contains(word) && _repeated.Add(word);
        _currentPhraseId = int.MaxValue; // It may have been tapped away.
        ReleaseView();
        if (isLeftUnread)
        {
            quietMoments.Wait(() => PlayDialogHint(word)); // He was on his way to something else.
            return;
        }
        _unread.Remove(word);
        gameMessenger.RaiseEvent(new DialogEndSignal());
    }

    void ReleaseView()
    {
        if (_view == null)
            return;
        _view.OnDialogClose -= Closed;
        _view.OnDialogSkip -= EndDialog;
        _view = null;
        uiMessenger.Unsubscribe(DIALOGUE_NEXT, Next);
    }
}
