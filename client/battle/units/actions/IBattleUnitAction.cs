namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>A visible action of a unit, such as a walk or an attack.</summary>
public interface IBattleUnitAction
{
    /// <summary>Whether the next action in the queue can replace this one.</summary>
    bool Finished { get; }

    void Start();

    /// <summary>Called when another action replaces this one after it has finished.</summary>
    void Stop() { }

    /// <summary>Called in every frame while this is the current action.</summary>
    void Update() { }

    /// <summary>Ends the action before it has finished.</summary>
    void Cancel() { }
}

/// <summary>An action that reports when a waiting action can start.</summary>
public interface IFinishingAction : IBattleUnitAction
{
    event Action OnFinish;
}
