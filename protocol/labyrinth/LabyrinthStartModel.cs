namespace Korvo.Game.Labyrinth;

/// <summary>Enters the labyrinth.</summary>
public sealed class LabyrinthStartModel : RemoteRequest
{
    public string LabyrinthId;
    public List<string> UsedCharacters;
}

/// <summary>Moves to a cell, opens its chest, uses its fountain, and so on. The event decides which.</summary>
public sealed class MoveToLabyrynthCellModel : RemoteRequest
{
    public string CellId;
}

public sealed class HealLabyrinthUnitModel : RemoteRequest
{
    public string UnitUid;
}

public sealed class ResurrectLabyrinthModel : RemoteRequest
{
    public string CellId;
    public string UnitUid;
}

public sealed class AddLabyrinthUnitModel : RemoteRequest
{
    public string CellId;
    public string UnitId;
}

public sealed class AddLabyrinthBountyModel : RemoteRequest
{
    public string CellId;
    public string BountyId;
}
