namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The player's spells. Whether a slot is open depends on its requirements, not on this record.</summary>
    public SpellDeckClientView Spells => Get(start => start.Player.SpellDeck);

    /// <summary>Whether the player can put a spell into this slot.</summary>
    public bool IsSpellSlotOpen(SpellSlotDto slot) =>
        this.MeetsAll(Config.SpellSlotTemplate.Find(template => template.SlotIndex == slot.Pos)?.Requirement ?? []);

    /// <summary>Whether the player can fight rated battles, and their price.</summary>
    public PvPBattleInfoDto Arena => Get(start => start.Player.PvPBattleInfo, name: "Duels");

    /// <summary>The recordings of the player's last battles, newest first.</summary>
    internal List<Recording> Recordings => Get<List<Recording>>();

    internal BattleSpeedSetting BattlePace => Get<BattleSpeedSetting>();
    internal BattleKey BattleKey => Get<BattleKey>();
    internal BattleDeposit BattleDeposit => Get<BattleDeposit>(name: "Stake");
    internal UnseenVictory UnseenVictory => Get<UnseenVictory>();
}
