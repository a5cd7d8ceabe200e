namespace Korvo.LocalServer;

/// <summary>How the player shows himself to others.</summary>
static class ProfileRequests
{
    [Request(RemoteEventName.profile_change_avatar)]
    static void ChangePortrait(Turn turn, SimpleStringDto request)
    {
        var portrait = turn.Content.Rules.Portraits.Find(look => look.Id == request.Data) ?? throw new Refusal("error_no_such_look");
        turn.Require(portrait.Requirements);
        turn.Pay(portrait.Price);
        turn.Account.Info.Avatar = portrait.Id;
        turn.Refresh(RemoteEventName.player);
    }

    [Request(RemoteEventName.profile_change_frame)]
    static void ChangeFrame(Turn turn, SimpleStringDto request)
    {
        var frame = turn.Content.Rules.Frames.Find(look => look.Id == request.Data) ?? throw new Refusal("error_no_such_look");
        turn.Require(frame.Requirements);
        turn.Pay(frame.Price);
        turn.Account.Info.Frame = frame.Id;
        turn.Refresh(RemoteEventName.player);
    }

    [View(RemoteEventName.profile_customization)]
    static AccountAvatarData Looks(Turn turn)
    {
        return new() { Avatars = turn.Content.Rules.Portraits.ConvertAll(Shown), Frames = turn.Content.Rules.Frames.ConvertAll(Shown) };

        CollectableItemDto Shown(ProfileLook look) => new() { Id = look.Id, IsReceived = turn.Account.MeetsAll(look.Requirements) };
    }

    [Hears]
    static void Earned(Turn turn, LevelReached level) => turn.Refresh(RemoteEventName.profile_customization);
}
