namespace Korvo.Game.Player;

/// <summary>A card that leads to a region of the map.</summary>
public interface ICampagnActivity
{
    string GetRegionName();

    /// <summary>The mission to open the map on; empty leaves the choice to the map.</summary>
    string GetLastMissionId();
}

/// <summary>A card that leads back into the chain of daily missions.</summary>
public interface IDailyActivity : ICampagnActivity;
