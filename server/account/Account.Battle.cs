namespace Korvo.LocalServer;

public sealed partial class Account
{
    public SpellDeckClientView Spells => Get(start => start.Player.SpellDeck);
    public PvPBattleInfoDto Duels => Get(start => start.Player.PvPBattleInfo);

    internal BattleKey BattleKey => Get<BattleKey>();
    internal Stake Stake => Get<Stake>();
    internal UnseenVictory UnseenVictory => Get<UnseenVictory>();
}
