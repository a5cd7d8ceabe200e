namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>An action that a unit is shown performing.</summary>
public interface IBattleUnitAction
{
    /// <summary>Whether the action has shown all that it must, so that another may replace it.</summary>
    bool Finished { get; }

    void Start();

    /// <summary>Called when another action replaces this one after it has finished.</summary>
    void Stop() { }

    /// <summary>Called in every frame while this is the current action.</summary>
    void Update() { }

    /// <summary>Ends the action before it has finished.</summary>
    void Cancel() { }
}

/// <summary>An action that reports when the next one may begin.</summary>
public interface IFinishingAction : IBattleUnitAction
{
    event Action OnFinish;
}
