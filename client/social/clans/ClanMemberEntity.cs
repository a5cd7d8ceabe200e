namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A member of the player's clan. With every change of the clan, all of them are made anew.</summary>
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
    /// What he has earned by helping. The player's own count is known at once, those of others with the next news of
    /// the clan.
    /// </summary>
    public long HonorPoints => IsPlayerMemberEntity ? aid.GainedHonorPoints : dto.HonorPoints;
    public int InflictedWounds => dto.InflictedWounds;
    public int SquadRating => dto.SquadRating;
    public long TotalInvested => dto.Invested;
    public ClanRoles Role => dto.Role;
    public bool IsLeader => Role == ClanRoles.LEADER;

    [Unused]
    public bool IsCanDuel => dto.CanHaveDuel;

    /// <summary>How things stand with a duel: one of the states in <see cref="UIConst"/>.</summary>
    public SpecialReactiveProperty<string> DuelStatus { get; } =
        new(dto.CanHaveDuel ? UIConst.DUEL_STATE_AVAILABLE : UIConst.DUEL_STATE_NOT_AVAILABLE);

    /// <summary>The member's place in the list as it is sorted now, from 1.</summary>
    public int ClanPlace { get; set; }

    /// <summary>What can be done with him, made anew at every look.</summary>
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
    /// The same, and last what can be done about a duel with him, which comes and goes: the others must not move for it. A
    /// challenge is declined in the town, or by waiting.
    /// </summary>
    public List<ClanButton> Deeds => IsPlayerMemberEntity ? TooltipButtons : [.. TooltipButtons, .. DuelDeeds];

    List<ClanButton> DuelDeeds =>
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
                    notifications.ToastIfDone("notifications.leader_changed")
                );
            },
            null,
            Name
        );

    public void RequestDuel() => duels.RequestDuel(ID);

    public void DuelCreated(DuelCreated signal) => DuelStatus.Begin(signal, ID);

    public void DuelEnded(DuelEnded signal) => DuelStatus.End();

    public sealed class Factory : Factory<ClanMemberDTO, ClanMemberEntity>;
}
