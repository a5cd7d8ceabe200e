namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Controllers;

/// <summary>Enables tutorials, and starts those that were waiting for this.</summary>
public sealed class ActivateTutorialTask(GameMessenger gameMessenger, TutorialController tutorialController)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        tutorialController.CanExecuteTutorial(); // Allows tutorials from now on.
        tutorialController.ExecuteAllWaitingTutorials(TaskComplete);
    }
}
