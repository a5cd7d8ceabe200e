namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Ends a navigation graph that <see cref="LoadGraphTask"/> has started.</summary>
public sealed class RemoveGraphTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _graphLoader;

    public override string[] TaskParameters => [_graphLoader];

    public RemoveGraphTask Init(string graphLoader)
    {
        _graphLoader = graphLoader;
        return this;
    }

    public override void Start()
    {
        base.Start();
        SceneObject.Find(_graphLoader)?.Destroy();
        TaskComplete();
    }
}
