namespace Korvo.LocalServer;

/// <summary>The commands of debug battles, which are possible only on test realms.</summary>
public sealed partial class Battle
{
    int _stepsAsked;

    /// <summary>Whether the player sees the plans of all units, and may move and remove any of them.</summary>
    public bool IsDebug { get; init; }

    /// <summary>If true, the fight advances only when the player requests a step.</summary>
    public bool IsStepByStep { get; set; }

    internal bool IsWaitingForTester =>
        (Speed == 0 || IsStepByStep)
        && _stepsAsked == 0
        && Status == BattleStatus.Update
        && Winner == BattleTeamEnum.NONE;

    public void AskForStep() => _stepsAsked++;

    /// <summary>Whether the unit is one of the side's own heroes, and the fight has not started yet.</summary>
    public bool IsToPlace(Side side, string uid) => Fight == null && side.Heroes.Exists(hero => hero.Id == uid);

    /// <summary>Moves any living unit to any free cell, also during a fight.</summary>
    public Combatant Displace(Side side, string uid, GridPosition cell)
    {
        var who = OnField(uid);
        Require(who.IsAlive && Winner == BattleTeamEnum.NONE, "error_battle_phase");
        Require(Field.IsWalkable(cell) && (Field.HolderOf(cell) ?? who) == who, "error_battle_cell");
        if (Fight != null)
            Fight.Impacts.Displace(who, cell);
        else
        {
            Field.Put(who, cell);
            Aim();
        }
        Note(side, BattleAct.Displace, uid, cell);
        return who;
    }

    /// <summary>Removes any unit from the battle for good.</summary>
    public void Kill(Side side, string uid)
    {
        var who = OnField(uid);
        who.Health = 0;
        Field.Remove(who);
        if (Fight != null)
            Fight.Forget(who);
        else
            Aim();
        Note(side, BattleAct.Kill, uid);
    }

    Combatant OnField(string uid) =>
        Field.All.Find(who => who.Id == uid) ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);
}
