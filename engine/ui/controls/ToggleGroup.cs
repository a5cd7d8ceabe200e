namespace Korvo.Engine;

/// <summary>A group of toggles. When one is switched on, <see cref="Toggle"/> switches the others off.</summary>
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];
    public bool AllowsNone { get; set; }
}
