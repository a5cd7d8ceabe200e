namespace Korvo.Game.DTO;

/// <summary>An item that finds no room when it would lift the stored count above its limit.</summary>
public interface ICountLimit
{
    /// <summary>-1 for none.</summary>
    long Limit { get; }

    [Unused]
    List<long> CountWithLimit { get; }
}
