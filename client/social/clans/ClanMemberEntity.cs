namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A member of the player's clan. Every update of the clan creates new objects.</summary>
public sealed class ClanMemberEntity(
    ClanMemberDTO dto,
    ClanContext context,
    ClansController clansController,
    FriendsDuelController duels,
    AidRequestsConroller aid,
    NotificationController notifications
)
{
    public int ID => dto.PlayerId;
    public string Name => dto.Name;
    public string Avatar => context.Avatars.GetAvatarIcon(dto.Avatar);
    public string Frame => context.Avatars.GetBorderIcon(dto.Frame);
    public bool IsPlayerMemberEntity => ID == context.Player.ID;

    /// <summary>
    /// The points for helping others. For the player, the current value. For other members, the value at the last
    /// update of the clan.
    /// </summary>
    public long HonorPoints => IsPlayerMemberEntity ? aid.GainedHonorPoints : dto.HonorPoints;
    public int InflictedWounds => dto.InflictedWounds;
    public int SquadRating => dto.SquadRating;
    public long TotalInvested => dto.Invested;
    public ClanRoles Role => dto.Role;
    public bool IsLeader => Role == ClanRoles.LEADER;

    [Unused]
    public bool IsCanDuel => dto.CanHaveDuel;

    /// <summary>The state of a duel with the member: a DUEL_STATE constant in <see cref="UIConst"/>.</summary>
    public SpecialReactiveProperty<string> DuelStatus { get; } =
        new(dto.CanHaveDuel ? UIConst.DUEL_STATE_AVAILABLE : UIConst.DUEL_STATE_NOT_AVAILABLE);

    /// <summary>The member's position in the sorted list. The first position is 1.</summary>
    public int ClanPlace { get; set; }

    /// <summary>The actions for the member. Each access creates new objects.</summary>
    public List<ClanButton> TooltipButtons
    {
        get
        {
            List<ClanButton> buttons =
            [
                new("button.go_to_other_player_profile", OpenPlayerInfoScreen),
                new("button.go_to_barracks", OpenPlayerBarracksScreen),
                new("button.go_to_investments", OpenPlayerInvestmentsScreen),
            ];
            if (IsPlayerMemberEntity)
            {
                buttons.Add(new RedClanButton("button.leave_clan", () => context.Raise(LEAVE_CLAN)));
            }
            else if (context.Clans.IsShowLeaderFunctionality)
            {
                buttons.Add(new("button.make_leader", MakeClanLeader));
                buttons.Add(new RedClanButton("button.kick_from_clan", () => context.Raise(CLAN_KICK_MEMBER)));
            }
            return buttons;
        }
    }

    /// <summary>
    /// <see cref="TooltipButtons"/>, followed by an action for a duel. The duel comes last, so that the other buttons
    /// do not move when it appears. The player can only decline a duel in the town, not here.
    /// </summary>
    public List<ClanButton> Deeds => IsPlayerMemberEntity ? TooltipButtons : [.. TooltipButtons, .. DuelButtons];

    List<ClanButton> DuelButtons =>
        DuelStatus.Value switch
        {
            UIConst.DUEL_STATE_AVAILABLE => [new("button.duel", RequestDuel)],
            UIConst.DUEL_STATE_INVITE => [new("clan_members.withdraw_duel", () => duels.CancelDuel(ID))],
            UIConst.DUEL_STATE_INITIATOR => [new("friends.fight", () => duels.AcceptDuel(ID))],
            _ => [],
        };

    public void OpenPlayerInfoScreen()
    {
        if (IsPlayerMemberEntity)
            context.Raise(SHOW_OUR_PLAYER_PROFILE_SCREEN_VIEW);
        else
            context.Open(SHOW_OTHER_PLAYER_SCREEN_VIEW, ID);
    }

    public void OpenPlayerBarracksScreen() => context.Open(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW, ID);

    public void OpenPlayerInvestmentsScreen() => context.Open(SHOW_OTHER_PLAYER_INVESTMENTS_SCREEN_VIEW, ID);

    public void MakeClanLeader() =>
        DialogWindow.Instance.ShowDialogYesNo(
            "message.warning",
            "warning.warning.leader_change",
            () =>
            {
                context.Raise(TRY_HIDE_TOOLTIP);
                clansController.ChangeClanLeader(
                    new() { NewLeader = ID, ClanId = context.Clans.PlayerClan?.ClanId },
                    notifications.CreateSuccessToast("notifications.leader_changed")
                );
            },
            onCancel: null,
            Name
        );

    public void RequestDuel() => duels.RequestDuel(ID);

    public void DuelCreated(DuelCreated signal) => DuelStatus.OnDuelCreated(signal, ID);

    public void DuelEnded(DuelEnded signal) => DuelStatus.End();

    public sealed class Factory : Factory<ClanMemberDTO, ClanMemberEntity>;
}
