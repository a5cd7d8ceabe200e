/*
 * Presents a request between the player and another clan, and loads that clan's public details on
 * demand. Text properties read the current record on each access, while emblems are objects built
 * from a record. The received class therefore rebuilds its emblem in UpdateData, and the sent
 * class keeps its first one.
 */
namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tools;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's own request to join a clan, or an invitation that the player has received.</summary>
public abstract class PersonalClanRequestEntity(
    ClanJoinRequestDTO record,
    ClanContext context,
    RemoteCommunication remoteCommunication
) : ClanRequestEntity<ClanJoinRequestDTO>(record)
{
    public string ClanId => Record.ClanId;
    public string ClanName => Record.ClanName;
    public string ClanShortName => Record.ClanShortName;
    public string Language => Localization.GetAlias(Record.Language);

    [Unused]
    public string InviterId => Record.InviterId;
    /// <summary>
    /// For a request sent 90 seconds ago, GetSecondsUntil gives -90, which InviteDateFromNow
    /// negates to 90.
    /// </summary>
    public long InviteDate => Record.InviteDate;
    public string InviterName => Record.InviterName;

    public sealed override List<ClanButton> TooltipButtons =>
        [new("clans_screen_view.about_clan_button", ShowAboutClanInfo)];

    public void ShowAboutClanInfo() =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.clan_get_public_info,
            new ClanPublicInfoModel { ClanId = ClanId },
            reply =>
            {
                // A reply of another type gives null here, as does one without clan info, so the
                // check below stops both before an entity is built.
                var clan = (reply as PublicClanInfoRemoteModel)?.ClanPublicInfo;
                if (reply.Error != ServerError.OK || clan == null)
                {
                    VantorLog.LogError(LogCategory.UI, reply.Error);
                    Error.ShowError(reply.Error);
                    return;
                }

                var entity = new PublicClanEntity(clan, context.Clans, context.Emblems);
                // The popup event carries no clan, so the entity must be in the cache before the
                // event is raised.
                context.Cache.AddCacheData(UIConst.SELECTED_CLAN_ENTITY, entity);
                context.Raise(TRY_HIDE_TOOLTIP);
                context.Raise(SHOW_ABOUT_CLAN_POPUP_VIEW);
            }
        );
}

/// <summary>An invitation from a clan to the player.</summary>
public sealed class PersonalReceivedClanRequestEntity(
    ClanJoinRequestDTO record,
    ClanContext context,
    RemoteCommunication remoteCommunication
) : PersonalClanRequestEntity(record, context, remoteCommunication)
{
    /// <summary>
    /// Kept for UpdateData, so that this class does not capture the context a second time beside
    /// the base class.
    /// </summary>
    readonly ClanHeraldicEntity.Factory _emblems = context.Emblems;

    [Unused]
    public string CandidateId => Record.CandidateId;

    [Unused]
    public int CandidatePlayerId => Record.CandidatePlayerId;
    public ClanHeraldicEntity ClanHeraldic { get; private set; } = context.Emblems.Create(record.ClanCrest);

    public override void UpdateData(ClanJoinRequestDTO record)
    {
        // Replaces the record behind the inherited properties; the emblem does not follow by
        // itself and is created anew.
        base.UpdateData(record);
        ClanHeraldic = _emblems.Create(record.ClanCrest);
    }

    public sealed class Factory : Factory<ClanJoinRequestDTO, PersonalReceivedClanRequestEntity>;
}

/// <summary>
/// The player's request to join a clan. It shows the emblem that the clan had when the request was sent.
/// </summary>
public sealed class PersonalSentClanRequestEntity(
    ClanJoinRequestDTO record,
    ClanContext context,
    RemoteCommunication remoteCommunication
) : PersonalClanRequestEntity(record, context, remoteCommunication)
{
    /// <summary>
    /// Has no setter, and UpdateData is not overridden here, so a later record changes the other
    /// properties but not this emblem.
    /// </summary>
    public ClanHeraldicEntity ClanCrest { get; } = context.Emblems.Create(record.ClanCrest);

    /// <summary>The seconds since the player has sent the request.</summary>
    public int InviteDateFromNow => -TimeTools.GetSecondsUntil(TimeTools.GetLocalTime(InviteDate));

    public sealed class Factory : Factory<ClanJoinRequestDTO, PersonalSentClanRequestEntity>;
}
