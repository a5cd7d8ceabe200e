namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;

/// <summary>Reports to the social network that the player has started the game.</summary>
public sealed class FacebookInitTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        FacebookController.Init();
        TaskComplete();
    }
}
