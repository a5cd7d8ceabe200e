namespace Korvo.Settings.Content;

/// <summary>How battle passes of the old kind are announced.</summary>
public sealed class LegacyBattlePassesConfig
{
    public List<LegacyBattlePassConfig> BattlePasses = [];

    public bool TryGetBattlePassConfig(string id, out LegacyBattlePassConfig config) =>
        (config = BattlePasses.Find(x => x.ID == id)) != null;
}

/// <summary>The announcement of one battle pass.</summary>
public sealed class LegacyBattlePassConfig : ConfigEntry
{
    public string ID;
    public string PromoPopupMessage;
}
