namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>A spell, and how many copies of it the player has.</summary>
public sealed class BattleSpell
{
    [Unused]
    public PlayerSpellDTO PlayerSpell;
    public long Count;

    /// <summary>
    /// Creates a spell. Returns null if the player has no record of the spell, or if it is missing in the config.
    /// </summary>
    [Unused]
    public static BattleSpell FromDTO(string spellId, PlayerDTO player, DynamicConfig config)
    {
        var item = player.Inventory.Find(record => record.TemplateId == spellId);
        var spell = config.GetSpellConfig(spellId);
        if (item != null && spell != null)
            return new() { PlayerSpell = spell, Count = item.Count };
        VantorLog.LogError(LogCategory.BATTLE, $"Spell didn't find. SpellItem {item}, Spell {spell}");
        return null;
    }
}
