namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;

/// <summary>Tells the social network that the game is being played.</summary>
public sealed class FacebookInitTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        FacebookController.Init();
        TaskComplete();
    }
}
