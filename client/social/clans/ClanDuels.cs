namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Reports the player's open duels to the other clan members' objects. Every update of the clan replaces these objects,
/// so all duels are then reported again.
/// </summary>
public sealed class ClanDuels(
    ClansStorage clans,
    FriendsDuelController duels,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    public void Initialize()
    {
        gameMessenger.Subscribe<DuelCreated>(Begin);
        gameMessenger.Subscribe<DuelEnded>(End);
        uiMessenger.Subscribe(ON_CLAN_INFO_UPDATED, OnClanUpdated);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<DuelCreated>(Begin);
        gameMessenger.Unsubscribe<DuelEnded>(End);
        uiMessenger.Unsubscribe(ON_CLAN_INFO_UPDATED, OnClanUpdated);
    }

    void Begin(DuelCreated signal) => UpdateMembers(member => member.DuelCreated(signal));

    void End(DuelEnded signal) => UpdateMembers(member => member.DuelEnded(signal));

    void OnClanUpdated(UIMessage message)
    {
        foreach (var duel in duels.OpenDuels)
            Begin(new DuelCreated(duel));
    }

    void UpdateMembers(Action<ClanMemberEntity> update)
    {
        clans.PlayerClan?.Members.ForEach(update);
        uiMessenger.Raise(UPDATE_CLANS_UI);
    }
}
