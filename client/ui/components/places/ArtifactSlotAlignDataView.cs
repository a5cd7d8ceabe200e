namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings;

/// <summary>
/// Moves a gear slot, and the button that changes the item's skin, to the positions that the settings define for
/// the slot.
/// </summary>
[Unused]
public sealed class ArtifactSlotAlignDataView : AbstractDataView
{
    [Authored("moves")]
    RectTransform _targetTransform;

    [Authored("customize")]
    RectTransform _customizeButtonTransform;

    SpecialReactiveProperty<UISettings> _settings;

    [Inject]
    void Construct(SpecialReactiveProperty<UISettings> settings) => _settings = settings;

    protected override void SetOutput(object obj)
    {
        if (obj is ArtifactSlot slot)
            UpdateTargetPosition(slot);
    }

    public void UpdateTargetPosition(ArtifactSlot slotType)
    {
        if (_settings.Value is not { } settings)
            return;
        _targetTransform.AnchoredPosition = settings.GetArtifactSlotOffset(slotType);
        if (settings.GetSlotData(slotType) is { } data)
            _customizeButtonTransform.AnchoredPosition = data.CustomizeButtonOffset;
    }
}
