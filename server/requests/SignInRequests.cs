namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>How a player comes in.</summary>
static class SignInRequests
{
    [Request(RemoteEventName.login, IsOpen = true)]
    static AuthorizationCallbackModel Login(Turn stranger, LoginDto request)
    {
        var turn = stranger.SignIn(request.Token, request.DeviceCode);
        turn.SpeakIn(request.Language);
        turn.BeginTutorial();
        turn.Announce(new PlayerArrived());
        // The client loads the copy that it has kept only when told the hash.
        bool isKept = request.ConfigCode == turn.Content.Hash;
        turn.Push(
            RemoteEventName.config,
            isKept ? new ConfigJson { hash = turn.Content.Hash, cache = "" } : turn.Content.ConfigurationPush
        );
        turn.Refresh([.. turn.Server.Handlers.Views.Keys.Where(view => view != RemoteEventName.player)]);
        turn.Push(RemoteEventName.game_scene, new InitialGameSceneDTO { Scene = turn.ComeBack() });
        return new();
    }

    [Request(RemoteEventName.time)]
    static TimeData Time(Turn turn, SimpleStringDto request) =>
        new() { Body = turn.Now.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture) };

    [Request(RemoteEventName.player_stage)]
    static RemoteModel Stage(Turn turn, PlayerStageDTO request) =>
        new() { Body = turn.Account.Progress.Stage.ToString(CultureInfo.InvariantCulture) };

    // The address for notifications is not kept, because this server never sends any.
    [Request(RemoteEventName.update_push_token)]
    static void PushToken(Turn turn, PushTokenModel request) { }

    [Request(RemoteEventName.enable_notification)]
    static void Notifications(Turn turn, EnableNotificationModel request) { }
}

/// <summary>
/// The player has come in, and has not been shown anything yet. A feature that stored games may lack sets itself up
/// here.
/// </summary>
public sealed record PlayerArrived : DomainEvent;

/// <summary>The player's connection has ended.</summary>
public sealed record PlayerLeft : DomainEvent;
