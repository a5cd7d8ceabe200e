namespace Korvo.LocalServer;

/// <summary>What the client notes down with the account.</summary>
static class AccountRequests
{
    [Request(RemoteEventName.player_set_custom_prop)]
    static void SetProperty(Turn turn, PlayerSetCustomProperty request) =>
        turn.Account.Info.customProperties[request.Key ?? ""] = request.Value;

    [Request(RemoteEventName.profile_change_avatar)]
    static void ChangeAvatar(Turn turn, SimpleStringDto request)
    {
        turn.Account.Info.Avatar = request.Data;
        turn.Refresh(RemoteEventName.player);
    }

    [Request(RemoteEventName.profile_change_frame)]
    static void ChangeFrame(Turn turn, SimpleStringDto request)
    {
        turn.Account.Info.Frame = request.Data;
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Sends the player back to the beginning of the long tutorial. The client starts anew afterwards.</summary>
    [Request(RemoteEventName.init_hard_tutorial)]
    static void StartTutorial(Turn turn, SimpleStringDto request)
    {
        turn.Account.Info.tutorialStep = TutorialType.Hard;
        turn.Account.Info.customProperties.Remove("tutorEnd");
    }
}
