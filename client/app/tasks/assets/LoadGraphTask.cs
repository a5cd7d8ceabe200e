namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Loads a navigation graph below its own object, which is kept when the scene changes.</summary>
public sealed class LoadGraphTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _graphName;
    string _graphLoader;

    public override string[] TaskParameters => [_graphName];

    /// <param name="graphLoader">The name of the new object that contains the graph.</param>
    public LoadGraphTask Init(string graphName, string graphLoader)
    {
        _graphName = graphName;
        _graphLoader = graphLoader;
        return this;
    }

    public override void Start()
    {
        base.Start();
        var holder = new SceneObject(name: _graphLoader);
        Scenes.MoveObject(holder, Scenes.Persistent);

        var graph = ResourceManager.Instance.Instantiate(_graphName, new(parent: holder.Transform)).AddTo(holder);
        graph.OnLoadComplete += task =>
        {
            if (task.Handle.IsValid() && task.Handle.Status == ContentStatus.Succeeded)
                TaskComplete();
            else
                TaskError(
                    TaskErrors.GetErrorText("message.content_error", $"Can't load asset {_graphName} in LoadGraphTask")
                );
        };
    }
}
