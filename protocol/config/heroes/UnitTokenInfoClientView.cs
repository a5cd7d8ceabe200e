namespace Korvo.Game.DTO;

/// <summary>The token that raises the rarity of one hero. The client shows it like a currency.</summary>
public sealed class UnitTokenInfoClientView
{
    public string Id;
    public string Name;
    public string Icon;
    public string IconSmall;
    public string Description;
    public string MainCategory;
    public string SubCategory;
    public Rarity Rarity;
}
