namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>How a player comes in.</summary>
static class SignInRequests
{
    [Request(RemoteEventName.login, IsOpen = true)]
    static AuthorizationCallbackModel Login(Turn turn, LoginDto request)
    {
        turn.SignIn(request.Token, request.DeviceCode);
        // The client loads the copy that it has kept only when told the hash.
        bool isKept = request.ConfigCode == turn.Content.Hash;
        turn.Push(RemoteEventName.config, new ConfigJson { hash = turn.Content.Hash, cache = isKept ? "" : turn.Content.Configuration });
        turn.Push(RemoteEventName.login, StateViews.Player(turn));
        turn.Refresh([.. Handlers.Views.Keys.Where(view => view != RemoteEventName.player)]);
        turn.Push(RemoteEventName.game_scene, new InitialGameSceneDTO { Scene = GameScene.TOWN });
        return new();
    }

    [Request(RemoteEventName.time)]
    static TimeData Time(Turn turn, SimpleStringDto request) =>
        new() { Body = turn.Now.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture) };

    [Request(RemoteEventName.player_stage)]
    static RemoteModel Stage(Turn turn, PlayerStageDTO request) =>
        new() { Body = turn.Account.Progress.Stage.ToString(CultureInfo.InvariantCulture) };

    // Nothing is ever sent to a sleeping device from here.
    [Request(RemoteEventName.update_push_token)]
    static void PushToken(Turn turn, PushTokenModel request) { }

    [Request(RemoteEventName.enable_notification)]
    static void Notifications(Turn turn, EnableNotificationModel request) { }
}
