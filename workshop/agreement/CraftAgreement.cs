/*
 * Names each running craft by its own id and its recipe's id, so a craft that only one side has,
 * or that makes something else there, shows up as a difference.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>What is being made.</summary>
sealed class CraftAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) =>
        player.CraftStorage.AllActiveCrafts.Select(slot => $"the craft {slot.CraftUid} of {slot.CraftProgressData.CraftId}");

    public IEnumerable<string> Real(Account account) =>
        account.Crafts.Select(craft => $"the craft {craft.Uid} of {craft.CraftId}");
}
