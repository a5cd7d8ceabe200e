namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// The deck of spells. Whether a slot is open follows from its requirements, whatever is stored here.
    /// </summary>
    public SpellDeckClientView Spells => Get(start => start.Player.SpellDeck);

    /// <summary>Whether the player may put a spell there.</summary>
    public bool IsOpen(SpellSlotDto slot) =>
        this.MeetsAll(Config.SpellSlotTemplate.Find(template => template.SlotIndex == slot.Pos)?.Requirement ?? []);

    public PvPBattleInfoDto Duels => Get(start => start.Player.PvPBattleInfo);

    /// <summary>His last battles, the newest first.</summary>
    internal List<Recording> Recordings => Get<List<Recording>>();

    internal BattlePace BattlePace => Get<BattlePace>();
    internal BattleKey BattleKey => Get<BattleKey>();
    internal Stake Stake => Get<Stake>();
    internal UnseenVictory UnseenVictory => Get<UnseenVictory>();
}
