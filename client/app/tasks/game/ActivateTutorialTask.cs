namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Controllers;

/// <summary>From now on tutorials may run; those that have waited start now.</summary>
public sealed class ActivateTutorialTask(GameMessenger gameMessenger, TutorialController tutorialController)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        tutorialController.CanExecuteTutorial();
        tutorialController.ExecuteAllWaitingTutorials(TaskComplete);
    }
}
