namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A horizontal list that scrolls back to its start each time it is shown.</summary>
[Unused]
public sealed class CraftTooltipRootWidget : Component
{
    [Authored("scroll")]
    ScrollView _scrollRect;

    protected override void OnEnabled() => Rewind();

    protected override void OnDisabled() => Rewind();

    void Rewind() => _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 0 };
}
