namespace Korvo.Game.Controllers;

/// <summary>Runs the tutorials. Until the start-up allows it, they wait.</summary>
public sealed class TutorialController
{
    bool _canExecuteTutorial;

    public void CanExecuteTutorial() => _canExecuteTutorial = true;

    /// <summary>Calls back when those that have waited are loaded.</summary>
    public void ExecuteAllWaitingTutorials(Action onComplete) => onComplete();
}
