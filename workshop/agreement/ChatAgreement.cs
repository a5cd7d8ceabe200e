namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>With whom the player has a channel of his own.</summary>
sealed class ChatAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) =>
        Engine
            .Game.Project.Resolve<ChannelsData>()
            .ActiveChannels.Where(channel => channel.IsPrivate)
            .Select(channel => $"talks with {channel.GetOtherPlayerInfo(player.ID)?.LoginId}");

    public IEnumerable<string> Real(Account account) =>
        account.Talk.Partners.Select(partner => $"talks with {partner}");
}
