/*
 * Presents the server's record of a request between a player and the player's own clan. The base
 * class holds the current record and the properties here read it on each access, so they follow
 * UpdateData without an override. The two sealed classes add no behaviour: their types keep
 * received requests and sent invitations apart, each with its own factory.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A request to join the player's clan, or an invitation from it.</summary>
public abstract class MyClanJoinRequestEntity(MyClanJoinRequestDTO record, ClanContext context)
    : ClanRequestEntity<MyClanJoinRequestDTO>(record)
{
    public int CandidatePlayerId => Record.CandidatePlayerId;
    public string CandidateName => Record.CandidateName;
    public string CandidateAvatar => context.Avatars.GetAvatarIcon(Record.CandidateAvatar);
    public string CandidateFrame => context.Avatars.GetBorderIcon(Record.CandidateFrame);
    public int CandidateSquadRating => Record.CandidateSquadRating;

    /// <summary>
    /// The handlers read CandidatePlayerId when they run, not when the list is built, so a button
    /// created before an update opens the candidate of the current record.
    /// </summary>
    public sealed override List<ClanButton> TooltipButtons =>
        [
            new("button.go_to_other_player_profile", OpenPlayerInfoScreen),
            new("button.go_to_barracks", OpenPlayerBarracksScreen),
        ];

    public void OpenPlayerInfoScreen() => context.Open(SHOW_OTHER_PLAYER_SCREEN_VIEW, CandidatePlayerId);

    public void OpenPlayerBarracksScreen() => context.Open(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW, CandidatePlayerId);
}

/// <summary>A player's request to join the clan.</summary>
public sealed class MyClanReceivedJoinRequestEntity(MyClanJoinRequestDTO record, ClanContext context)
    : MyClanJoinRequestEntity(record, context)
{
    public sealed class Factory : Factory<MyClanJoinRequestDTO, MyClanReceivedJoinRequestEntity>;
}

/// <summary>An invitation that the clan has sent to a player.</summary>
public sealed class MyClanSentJoinRequestEntity(MyClanJoinRequestDTO record, ClanContext context)
    : MyClanJoinRequestEntity(record, context)
{
    public sealed class Factory : Factory<MyClanJoinRequestDTO, MyClanSentJoinRequestEntity>;
}
