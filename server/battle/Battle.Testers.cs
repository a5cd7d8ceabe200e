namespace Korvo.LocalServer;

/// <summary>The commands of debug battles, which are possible only on test realms.</summary>
public sealed partial class Battle
{
    int _requestedSteps;

    /// <summary>Whether the player sees the plans of all units, and may move and remove any of them.</summary>
    public bool IsDebug { get; init; }

    /// <summary>If true, the fight advances only when the player requests a step.</summary>
    public bool IsStepByStep { get; set; }

    internal bool IsWaitingForTester =>
        (Speed == 0 || IsStepByStep)
        && _requestedSteps == 0
        && Status == BattleStatus.Update
        && Winner == BattleTeamEnum.NONE;

    public void RequestStep() => _requestedSteps++;

    /// <summary>Whether the unit is one of the side's own heroes, and the fight has not started yet.</summary>
    public bool CanPlaceHero(Side side, string uid) => Fight == null && side.Heroes.Exists(hero => hero.Id == uid);

    /// <summary>Moves any living unit to any cell with enough room, also during a fight.</summary>
    public BattleUnit TeleportUnit(Side side, string uid, GridPosition cell)
    {
        var unit = GetUnit(uid);
        Require(unit.IsAlive && Winner == BattleTeamEnum.NONE, "error_battle_phase");
        Require(Grid.HasRoomFor(unit, cell), "error_battle_cell");
        if (Fight != null)
            Fight.EffectResolver.TeleportUnit(unit, cell);
        else
        {
            Grid.Place(unit, cell);
            UpdateTargets();
        }
        RecordCommand(side, BattleCommandType.TeleportUnit, uid, cell);
        return unit;
    }

    /// <summary>Removes any unit from the battle for good.</summary>
    public void KillUnit(Side side, string uid)
    {
        var unit = GetUnit(uid);
        unit.Health = 0;
        Grid.Remove(unit);
        if (Fight != null)
            Fight.RemoveUnit(unit);
        else
            UpdateTargets();
        RecordCommand(side, BattleCommandType.KillUnit, uid);
    }

    BattleUnit GetUnit(string uid) =>
        Grid.Units.Find(unit => unit.Id == uid) ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
}
