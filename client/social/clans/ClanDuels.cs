namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the members of the player's clan know how his duels stand.</summary>
public sealed class ClanDuels(ClansStorage clans, GameMessenger gameMessenger, UIMessenger uiMessenger) : IInitializable, IDisposable
{
    public void Initialize()
    {
        gameMessenger.Subscribe<DuelCreated>(Begin);
        gameMessenger.Subscribe<DuelEnded>(End);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<DuelCreated>(Begin);
        gameMessenger.Unsubscribe<DuelEnded>(End);
    }

    void Begin(DuelCreated signal) => Tell(member => member.DuelCreated(signal));
    void End(DuelEnded signal) => Tell(member => member.DuelEnded(signal));

    void Tell(Action<ClanMemberEntity> news)
    {
        clans.PlayerClan?.Members.ForEach(news);
        uiMessenger.RaiseEvent(new UIMessage(UPDATE_CLANS_UI));
    }
}
