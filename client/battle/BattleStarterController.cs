namespace Korvo.Battle;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Leads the player into battles: follows the meta server's invitation to the battle's server, and from there to its scene.</summary>
public sealed class BattleStarterController(
    [Id("BattleSocket")] WebSocketClient battleClient, RemoteCommunication remoteCommunication, CallbackHandler callbackHandler,
    PrepareBattleModel prepareBattle, SceneTransitorHelper sceneTransitorHelper, TaskFactory taskFactory, GameMessenger gameMessenger,
    UIMessenger uiMessenger) : IInitializable
{
    BattleInviteCallbackModel _waitingInvite;

    /// <summary>Battles may be entered.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);
    /// <summary>From the moment a start begins until the battle has loaded or the start has failed.</summary>
    public SpecialReactiveProperty<bool> BattleStartInProgress { get; } = new(false);

    public void Initialize()
    {
        IsInited.OnlySubscribe(_ => BattleInvite(_waitingInvite));
        uiMessenger.Subscribe(GameEvents.BATTLE_SCENE_LOAD_COMPLETE, _ => EndStart());
        uiMessenger.Subscribe(BATTLE_RESULT_CLOSE, _ => battleClient.Stop(isNormal: true));
    }

    /// <summary>The player left in the middle of a battle; the server will send the invitation to it.</summary>
    public void WaitForInitialBattleStart() => BattleStartInProgress.Value = true;

    /// <summary>Signs in at the server that the invitation names.</summary>
    public void ServerConnect(ServerInviteCallbackModel invite)
    {
        if (invite.Error != ServerError.OK)
        {
            FailStart(invite.Error, $"Error in battle server invite: {invite.Error} ({invite.Body})");
            gameMessenger.RaiseEvent(new BattleStartErrorSignal(invite.BattleType));
            return;
        }
        Secrets.Add(invite.InviteKey);
        battleClient.Stop(isNormal: true);
        // An earlier sign-in may never have been answered.
        battleClient.ResponceEvent -= FakeCallbackHandler;
        battleClient.ResponceEvent += FakeCallbackHandler;
        var login = new ServerLoginRequestModel { BattleId = invite.BattleId, PlayerId = invite.PlayerId, InviteKey = invite.InviteKey };
        battleClient.Connect(
            invite.NodeUrl,
            () => remoteCommunication.InvokeEvent(ServerType.battle, RemoteEventName.battle_enter, login, TakeLoginReply),
            _ => Error.ShowError("Can't connect to battle server", Restart));
    }

    /// <summary>Goes to the battle's scene. While the client is still starting, the latest invitation waits.</summary>
    public void BattleInvite(BattleInviteCallbackModel invite)
    {
        if (invite == null) return;
        Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, $"{invite.Type}");
        _waitingInvite = IsInited.Value ? null : invite;
        if (!IsInited.Value) return;

        // The battle server may name another key than the invitation did.
        Secrets.Add(invite.InviteKey);
        VantorLog.PrecreatedLogs.SendBattleInvite(invite.InviteKey);
        gameMessenger.RaiseEvent(new BattleLoadStartSignal(invite.Type));
        uiMessenger.RaiseEvent(new UIMessage(BATTLE_LOAD_START));
        prepareBattle.Invite = invite;
        sceneTransitorHelper.TransitToBattle(showFade: true, waitForUnitsLoad: invite.Type != BattleType.DUEL,
            isReplay: false, invite.SceneId, "", $"{invite.Type}", () =>
        {
            uiMessenger.RaiseEvent(new UIMessage(BATTLE_LOADED_COMPLETE));
            gameMessenger.RaiseEvent(new BattleLoadCompleteSignal(invite.Type));
        });
    }

    /// <summary>The queue for rated battles has taken the player, or has a battle for him already.</summary>
    public void PvpBattleJoinedQueueCallback(RemoteModel reply)
    {
        if (reply.Error != ServerError.OK) FailStart(reply.Error, reply.Error);
        else if (reply is ServerInviteCallbackModel serverInvite)
        {
            VantorLog.Log(LogCategory.BATTLE, "Try invite to battle node server");
            ServerConnect(serverInvite);
        }
        else if (reply is BattleInviteCallbackModel invite) BattleInvite(invite);
        else if (reply is BattleQueueCallbackModel) gameMessenger.RaiseEvent(new PvPMatchmakingStartSignal());
    }

    public void PvpCancelCallback(RemoteModel reply)
    {
        if (reply.Error != ServerError.OK) return;
        gameMessenger.RaiseEvent(new PvPMatchmakingCanceledSignal());
        uiMessenger.RaiseEvent(new UIMessage(BATTLE_SEARCH_CANCELED));
        EndStart();
    }

    /// <summary>Until the battle's scene is there, nobody else listens to its socket.</summary>
    void FakeCallbackHandler(string eventName, string jsonObject)
    {
        if (eventName == RemoteEventsName.Callback) callbackHandler.Event(jsonObject);
    }

    void TakeLoginReply(RemoteModel reply)
    {
        battleClient.ResponceEvent -= FakeCallbackHandler;
        if (reply is BattleInviteCallbackModel invite)
        {
            BattleInvite(invite);
            return;
        }
        battleClient.Stop(isNormal: true);
        EndStart();
        VantorLog.LogError(LogCategory.BATTLE, "Server invite response is wrong type " + reply.GetType().Name);
        Restart();
    }

    void FailStart(string errorKey, string logLine)
    {
        VantorLog.LogError(LogCategory.BATTLE, logLine);
        Error.ShowError(errorKey);
        EndStart();
    }

    void EndStart() => BattleStartInProgress.Value = false;

    void Restart() => taskFactory.Create<RestartTask>().Start();
}
