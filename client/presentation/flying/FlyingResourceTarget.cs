namespace Korvo.Presentation;

/// <summary>The counters that rewards fly to.</summary>
public enum FlyingResourceTarget
{
    InventoryBox = 0,
    GoldCoins = 1,
    GoldCoinsInventory = 2,
    DiamondCoins = 3,
    Food = 4,
    TownhallWorker = 5,
    PhoenixBlood = 6,
}
