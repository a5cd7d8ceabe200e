namespace Korvo.Game.DTO;

/// <summary>An item that the storage refuses if its whole count does not fit below the limit.</summary>
public interface ICountLimit
{
    /// <summary>The highest count that the player can store; -1 if there is no limit.</summary>
    long Limit { get; }

    [Unused]
    List<long> CountWithLimit { get; }
}
