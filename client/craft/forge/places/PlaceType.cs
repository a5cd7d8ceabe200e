namespace Korvo.MiniGame;

/// <summary>The places at the forge.</summary>
public enum PlaceType
{
    None = 0,
    Furnace = 1,
    Anvil = 2,
    Bucket = 3,
    Shelf = 4,

    /// <summary>The place where the finished item is shown.</summary>
    ResultPoint = 5,
}
