namespace Korvo.Logging;

using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Keeps an object for the attribution service when the scene changes.</summary>
public sealed class AppsflyerHelper : Component
{
    protected override void Created() => Object.KeepAcrossScenes();
}
