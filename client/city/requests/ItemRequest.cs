namespace Korvo.Game.ItemRequests;

/// <summary>A trade that a citizen offers. While it is the chosen one, items show what this citizen pays for them.</summary>
public sealed class ItemRequest(CityRequestClientView serverData)
{
    public string Uid => serverData.Uid;
    public float CostMultiplier => serverData.RequestCostMultiplier;
}
