/*
 * Takes the player from the list of replays to a running battle in two requests. Started asks for
 * the list, and ReplayListCallback stores it in ReplayList. A TRY_START_REPLAY message makes
 * StartReplay find the chosen entry there and request its data, which ReplayCallback puts into
 * PrepareBattleModel before it starts the scene transition. A reply can arrive after this
 * component has gone, so both callbacks check IsAlive first.
 */
namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Extensions;
using Korvo.Game.Replay;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.SceneManagment;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Component of a list of recorded battles. Requests the list and starts the selected replay.</summary>
public sealed class ReplayViewController : Component
{
    public const string OpenMessage = "ShowReplayList";
    const string EmptyBattleError = "Battle is empty!";

    [Authored("list")]
    AbstractDataViewModel _context;

    /// <summary>Covers the list while the selected replay is loading.</summary>
    [Authored("loading")]
    SceneObject _loading;
    RemoteCommunication _remoteCommunication;
    PrepareBattleModel _prepareBattle;
    SceneTransitorHelper _sceneTransitorHelper;
    ReplayList _replayList;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(
        RemoteCommunication remoteCommunication,
        PrepareBattleModel prepareBattle,
        SceneTransitorHelper sceneTransitorHelper,
        ReplayList replayList,
        UIMessenger uiMessenger
    )
    {
        _remoteCommunication = remoteCommunication;
        _prepareBattle = prepareBattle;
        _sceneTransitorHelper = sceneTransitorHelper;
        _replayList = replayList;
        _uiMessenger = uiMessenger;
    }

    protected override void Started()
    {
        _remoteCommunication.InvokeEvent(RemoteEventName.replay_list, new SimpleStringDto(), ReplayListCallback);
        _uiMessenger.Subscribe(TRY_START_REPLAY, StartReplay).AddTo(Object);
        _loading.SetActive(false);
    }

    void ReplayListCallback(RemoteModel reply)
    {
        if (!IsAlive || Error.ShowRefusal(reply, LogCategory.REMOTE))
            return;

        // A reply of another type, or one without battles, keeps the stored list, but the view is
        // still updated.
        if (reply is ReplayListCallbackModel { Battles: { } battles })
            _replayList.Replays = battles;
        _context.ExecuteUpdate();
    }

    void StartReplay(UIMessage message)
    {
        // The first parameter is the server id of the replay. Without parameters, before the list
        // has arrived, or with an id that is not listed, nothing is changed or sent.
        if (
            message.Parameters is not [var id, ..]
            || _replayList.Replays?.Find(listed => listed.ServerId == id) is not { } replay
        )
            return;

        _loading.SetActive(true);
        // ReplayCallback later reads the scene and the battle type from this entry, because it
        // takes only the updates from the reply.
        _prepareBattle.Invite = replay;
        _remoteCommunication.InvokeEvent(
            RemoteEventName.replay_data,
            new SimpleStringDto { Data = id },
            ReplayCallback
        );
    }

    void ReplayCallback(RemoteModel reply)
    {
        if (!IsAlive)
            return;
        // Uncovers the list before the checks below, so that it is usable again after a refusal or
        // an empty battle.
        _loading.SetActive(false);
        if (Error.ShowRefusal(reply, LogCategory.REMOTE))
            return;

        // A missing list of updates and one with no elements both count as an empty battle, so a
        // transition needs at least one update.
        if (reply is not ReplayDataCallbackModel { Updates: { Count: > 0 } updates })
        {
            VantorLog.LogError(LogCategory.REMOTE, EmptyBattleError);
            Error.ShowError(EmptyBattleError);
            return;
        }

        _prepareBattle.Updates = updates;
        _uiMessenger.Raise(BATTLE_LOAD_START);
        _sceneTransitorHelper.TransitToBattle(
            showFade: true,
            waitForUnitsLoad: true,
            isReplay: true,
            _prepareBattle.Invite.SceneId,
            waitUINodeName: "",
            $"{_prepareBattle.Invite.Type}",
            () => _uiMessenger.Raise(BATTLE_LOADED_COMPLETE)
        );
    }
}
