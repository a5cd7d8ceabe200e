namespace Korvo.App;

using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Keeps its object when the scene changes.</summary>
public sealed class KeptObject : Component
{
    protected override void Created() => Object.KeepAcrossScenes();
}
