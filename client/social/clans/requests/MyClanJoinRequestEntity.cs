namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>What stands between the player's clan and somebody who is not in it.</summary>
public abstract class MyClanJoinRequestEntity(MyClanJoinRequestDTO record, ClanContext context)
    : ClanRequestEntity<MyClanJoinRequestDTO>(record)
{
    public int CandidatePlayerId => Record.CandidatePlayerId;
    public string CandidateName => Record.CandidateName;
    public string CandidateAvatar => context.Avatars.GetAvatarIcon(Record.CandidateAvatar);
    public string CandidateFrame => context.Avatars.GetBorderIcon(Record.CandidateFrame);
    public int CandidateSquadRating => Record.CandidateSquadRating;

    public sealed override List<ClanButton> TooltipButtons =>
        [
            new("button.go_to_other_player_profile", OpenPlayerInfoScreen),
            new("button.go_to_barracks", OpenPlayerBarracksScreen),
        ];

    public void OpenPlayerInfoScreen() => context.Open(SHOW_OTHER_PLAYER_SCREEN_VIEW, CandidatePlayerId);

    public void OpenPlayerBarracksScreen() => context.Open(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW, CandidatePlayerId);
}

/// <summary>Somebody would like to join the clan.</summary>
public sealed class MyClanReceivedJoinRequestEntity(MyClanJoinRequestDTO record, ClanContext context)
    : MyClanJoinRequestEntity(record, context)
{
    public sealed class Factory : Factory<MyClanJoinRequestDTO, MyClanReceivedJoinRequestEntity>;
}

/// <summary>The clan would like to have somebody.</summary>
public sealed class MyClanSentJoinRequestEntity(MyClanJoinRequestDTO record, ClanContext context)
    : MyClanJoinRequestEntity(record, context)
{
    public sealed class Factory : Factory<MyClanJoinRequestDTO, MyClanSentJoinRequestEntity>;
}
