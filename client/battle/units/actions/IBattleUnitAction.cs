namespace Korvo.Battle.BattleUnit.Actions;

/// <summary>One thing that a fighter is seen doing.</summary>
public interface IBattleUnitAction
{
    /// <summary>Has shown what it had to, and may be replaced.</summary>
    bool Finished { get; }

    void Start();

    /// <summary>Another replaces it after it has finished.</summary>
    void Stop() { }

    /// <summary>Every frame while it is the current one.</summary>
    void Update() { }

    /// <summary>Ends the action before it has finished.</summary>
    void Cancel() { }
}

/// <summary>An action that says when the next may begin.</summary>
public interface IFinishingAction : IBattleUnitAction
{
    event Action OnFinish;
}
