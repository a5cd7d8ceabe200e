namespace Korvo.Remote.RemoteData;

/// <summary>Puts a new hero on the grid; despite its name it goes with the event battle_unit_add.</summary>
public sealed class MoveUnitModel : IdFirstRequest
{
    public string Uid;
    public GridPosition Position;
}

/// <summary>Moves a hero on the grid; despite its name it goes with the event battle_unit_move.</summary>
public sealed class AddUnitModel : IdFirstRequest
{
    public string Uid;
    public GridPosition Position;
}

/// <summary>Takes a hero off the grid.</summary>
public sealed class RemoveUnitModel : IdFirstRequest
{
    public string Uid;
}

/// <summary>Lets two heroes change places.</summary>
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
