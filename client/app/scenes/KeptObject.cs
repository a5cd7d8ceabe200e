namespace Korvo.App;

using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Lets its object outlive the scene that it was made in.</summary>
public sealed class KeptObject : Component
{
    protected override void Created() => Object.KeepThroughScenes();
}
