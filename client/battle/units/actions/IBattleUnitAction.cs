namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>
/// A visible action of a unit, such as a walk or an attack. <see cref="ServerUnitActionManager"/> runs one at a time,
/// and the others wait.
/// </summary>
public interface IBattleUnitAction
{
    /// <summary>Whether the next action can replace this one, which stays the current action until then.</summary>
    bool Finished { get; }

    /// <summary>Called once, unless the action is cancelled while it waits.</summary>
    void Start();

    /// <summary>Called when another action replaces this one after it has finished.</summary>
    void Stop() { }

    /// <summary>Called in every frame while this is the current action.</summary>
    void Update() { }

    /// <summary>Ends the action before it has finished, or before it has started.</summary>
    void Cancel() { }
}

/// <summary>
/// An action that reports when it has finished. Attacks do not, so the manager checks them in every frame. The other
/// actions need no report: an idle or cheering unit can always start the next action, a dead one never.
/// </summary>
public interface IFinishingAction : IBattleUnitAction
{
    /// <summary>Starts the next waiting action. Moves and jumps also raise it when they are cancelled.</summary>
    event Action OnFinish;
}
