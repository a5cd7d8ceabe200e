namespace Korvo.LocalServer;

/// <summary>What a debug battle lets its player do. Only <see cref="BattleTurns.BeginBattle"/> grants one.</summary>
public sealed partial class Battle
{
    int _stepsAsked;

    /// <summary>The player sees what the server plans, and may move and remove whomever he likes.</summary>
    public bool IsDebug { get; init; }

    /// <summary>The fight goes on only when he asks for a step.</summary>
    public bool IsStepByStep { get; set; }

    internal bool IsWaitingForTester =>
        (Speed == 0 || IsStepByStep)
        && _stepsAsked == 0
        && Status == BattleStatus.Update
        && Winner == BattleTeamEnum.NONE;

    public void AskForStep() => _stepsAsked++;

    /// <summary>Whether he is one of the player's own heroes, and it is the time to place them.</summary>
    public bool IsToPlace(Side side, string uid) => Fight == null && side.Heroes.Exists(hero => hero.Id == uid);

    /// <summary>Sets anybody down on any free cell.</summary>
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

    /// <summary>Takes anybody out of the battle for good.</summary>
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
