namespace Korvo.Logging;

using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Gives the attribution service an object to live on, which outlives the scenes.</summary>
public sealed class AppsflyerHelper : Component
{
    protected override void Created() => Object.KeepThroughScenes();
}
