namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Marks a list that scrolls.</summary>
[Unused]
public sealed class ScrollWidget : Component;
