namespace Korvo.Settings.Content;

/// <summary>How battle passes of the old kind are announced.</summary>
public sealed class LegacyBattlePassesConfig
{
    public List<LegacyBattlePassConfig> BattlePasses = [];

    /// <summary>The entry for the battle pass or, if it has none of its own, the one for all others.</summary>
    public LegacyBattlePassConfig LookOf(string id) =>
        TryGetBattlePassConfig(id, out var own) || TryGetBattlePassConfig("default", out own) ? own : new();

    public bool TryGetBattlePassConfig(string id, out LegacyBattlePassConfig config)
    {
        config = BattlePasses.Find(entry => entry.ID == id);
        return config != null;
    }
}

/// <summary>The announcement of one battle pass.</summary>
public sealed class LegacyBattlePassConfig : ConfigEntry
{
    public string ID;
    public string PromoPopupMessage;
}
