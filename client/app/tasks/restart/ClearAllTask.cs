namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Removes all services and objects of the client, and creates the project's services again.</summary>
public sealed class ClearAllTask(ClientApplication application, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        ResourceManager.Instance.UnloadAll();
        Clock.NextFrame(() =>
        {
            application.RecreateServices(); // Also destroys all objects, but does not end this chain of tasks.
            TaskComplete();
        });
    }
}
