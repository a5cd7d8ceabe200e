namespace Korvo.Remote.RemoteData;

/// <summary>Places another hero on the grid. In spite of its name, it belongs to the event battle_unit_add.</summary>
public sealed class MoveUnitModel : IdFirstRequest
{
    public string Uid;
    public GridPosition Position;
}

/// <summary>Moves a hero on the grid. In spite of its name, it belongs to the event battle_unit_move.</summary>
public sealed class AddUnitModel : IdFirstRequest
{
    public string Uid;
    public GridPosition Position;
}

/// <summary>Removes a hero from the grid. With the event battle_cheat_kill_unit, it kills a unit.</summary>
public sealed class RemoveUnitModel : IdFirstRequest
{
    public string Uid;
}

/// <summary>Swaps the positions of two heroes on the grid.</summary>
public sealed class SwapUnitsModel : IdFirstRequest
{
    public string Uid1;
    public string Uid2;
}

public sealed class PerkUnitModel : IdFirstRequest
{
    public string Uid;
    public string Pid;
}
