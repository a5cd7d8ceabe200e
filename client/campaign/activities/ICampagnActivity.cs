namespace Korvo.Game.Player;

/// <summary>A card that opens a region of the map.</summary>
public interface ICampagnActivity
{
    string GetRegionName();

    /// <summary>
    /// The id of the mission that the map selects when it opens. If empty, the map selects the mission itself.
    /// </summary>
    string GetLastMissionId();
}

/// <summary>A card that opens the map at the daily missions.</summary>
public interface IDailyActivity : ICampagnActivity;
