namespace Korvo.Settings.Content;

/// <summary>How battle passes of the old kind are announced.</summary>
public sealed class LegacyBattlePassesConfig
{
    public List<LegacyBattlePassConfig> BattlePasses = [];

    /// <summary>The entry for the battle pass or, if it has none of its own, the one for all others.</summary>
    public LegacyBattlePassConfig LookOf(string id) => Find(id) ?? Find("default") ?? new();

    LegacyBattlePassConfig Find(string id) => BattlePasses.Find(entry => entry.ID == id);
}

/// <summary>The announcement of one battle pass.</summary>
public sealed class LegacyBattlePassConfig : ConfigEntry
{
    public string ID;
    public string PromoPopupMessage;
}
