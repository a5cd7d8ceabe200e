namespace Korvo.Game.DTO;

/// <summary>
/// An item with a limited count. The storage refuses a new amount if not all of it fits below the limit.
/// </summary>
public interface ICountLimit
{
    /// <summary>The highest count that the player can store; -1 if there is no limit.</summary>
    long Limit { get; }

    [Unused]
    List<long> CountWithLimit { get; }
}
