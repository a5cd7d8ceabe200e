namespace Korvo.LocalServer;

enum BattleAct
{
    Add,
    Move,
    Remove,
    Swap,
    Ready,
    Cast,
    GiveUp,
    ShowFace,
    TakeBack,
    Hurry,
    Win,
    Displace,
    Kill,
}

/// <summary>A command that a player has given in a battle.</summary>
/// <param name="Step">The last step before the command.</param>
/// <param name="What">The id of a hero, a spell or an emoticon.</param>
/// <param name="Number">The slot of a spell, or the number of steps until an emoticon appears.</param>
readonly record struct BattleCommand(
    int Step,
    int Side,
    BattleAct Act,
    string What,
    string Other,
    GridPosition Cell,
    int Number
)
{
    public void Repeat(Battle battle)
    {
        var side = battle.Sides[Side];
        switch (Act)
        {
            case BattleAct.Add:
                battle.Add(side, What, Cell);
                break;
            case BattleAct.Move:
                battle.Move(side, What, Cell);
                break;
            case BattleAct.Remove:
                battle.Remove(side, What);
                break;
            case BattleAct.Swap:
                battle.Swap(side, What, Other);
                break;
            case BattleAct.Ready:
                battle.Ready(side);
                break;
            case BattleAct.Cast:
                battle.Cast(side, What, Number, Cell);
                break;
            case BattleAct.GiveUp:
                battle.GiveUp(side);
                break;
            case BattleAct.ShowFace:
                battle.ShowFace(side, What, Number);
                break;
            case BattleAct.TakeBack:
                battle.TakeBack(side);
                break;
            case BattleAct.Hurry:
                battle.Hurry(side);
                break;
            case BattleAct.Win:
                battle.Win(side);
                break;
            case BattleAct.Displace:
                battle.Displace(side, What, Cell);
                break;
            case BattleAct.Kill:
                battle.Kill(side, What);
                break;
        }
    }
}
