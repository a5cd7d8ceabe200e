namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>The sign-in of a player, and general requests of his client.</summary>
static class SignInRequests
{
    [Request(RemoteEventName.login, AllowsAnonymous = true)]
    static AuthorizationCallbackModel LogIn(Turn anonymousTurn, LoginDto request)
    {
        var turn = anonymousTurn.SignIn(request.Token, request.DeviceCode);
        turn.SetLanguage(request.Language);
        turn.StartTutorial();
        turn.Publish(new PlayerSignedIn());

        // The client loads its stored configuration only when it receives the hash without the tables.
        int hash = turn.Content.ConfigurationHash;
        bool hasConfiguration = request.ConfigCode == hash;
        turn.Push(
            RemoteEventName.config,
            hasConfiguration ? new ConfigJson { hash = hash, cache = "" } : turn.Content.ConfigurationMessage
        );

        // The view for the login contains the same as the one for the player.
        turn.Refresh([.. turn.Server.Handlers.Views.Keys.Where(view => view != RemoteEventName.player)]);
        turn.Push(RemoteEventName.game_scene, new InitialGameSceneDTO { Scene = turn.RestoreScene() });
        return new(); // the events contain everything
    }

    [Request(RemoteEventName.time)]
    static TimeData GetTime(Turn turn, SimpleStringDto request) =>
        new() { Body = turn.Now.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture) };

    [Request(RemoteEventName.player_stage)]
    static RemoteModel GetStage(Turn turn, PlayerStageDTO request) =>
        new() { Body = turn.Account.Progress.Stage.ToString(CultureInfo.InvariantCulture) };

    // The token for push notifications is not stored, because this server never sends any.
    [Request(RemoteEventName.update_push_token)]
    static void UpdatePushToken(Turn turn, PushTokenModel request) { }

    [Request(RemoteEventName.enable_notification)]
    static void EnableNotifications(Turn turn, EnableNotificationModel request) { }
}

/// <summary>
/// The player has signed in, but his client has not received any data yet. Handlers can add data that older saved games
/// lack.
/// </summary>
public sealed record PlayerSignedIn : DomainEvent;

/// <summary>The player's connection has ended.</summary>
public sealed record PlayerDisconnected : DomainEvent;
