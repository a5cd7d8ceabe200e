namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>Gives the attribution service an object to live on, which outlives the scenes.</summary>
public sealed class AppsflyerHelper : Component
{
    protected override void Created() => Scenes.Move(Object, Scenes.Persistent);
}
