namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Removes a navigation graph that was loaded by <see cref="LoadGraphTask"/>.</summary>
public sealed class RemoveGraphTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _graphLoader;

    public override string[] TaskParameters => [_graphLoader];

    /// <param name="graphLoader">The name of the object that contains the graph.</param>
    public RemoveGraphTask Init(string graphLoader)
    {
        _graphLoader = graphLoader;
        return this;
    }

    public override void Start()
    {
        base.Start();
        var holder = SceneObject.Find(name: _graphLoader);
        holder?.Destroy();
        TaskComplete();
    }
}
