namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows its object only on certain platforms.</summary>
[Unused]
public sealed class UiPlatformViewComponent : Component
{
    [Authored("platforms")]
    public List<string> PlatformAvailible = [];
    bool _isAvailable;

    public bool IsAvailable => _isAvailable;

    /// <summary>The same as <see cref="IsAvailable"/>, but also correct before this component is created.</summary>
    public bool GetAvailable() => PlatformAvailible.Contains(SystemInfo.Current.Platform);

    protected override void Created()
    {
        _isAvailable = GetAvailable();
        Object.SetActive(_isAvailable);
    }
}
