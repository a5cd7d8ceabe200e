namespace Korvo.MiniGame;

/// <summary>The spots of the smithy.</summary>
public enum PlaceType
{
    None = 0,
    Furnace = 1,
    Anvil = 2,
    Bucket = 3,
    Shelf = 4,

    /// <summary>Where the finished piece is shown.</summary>
    ResultPoint = 5,
}
