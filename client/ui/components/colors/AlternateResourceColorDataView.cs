namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Uses a different colour for an affordable price while a value in the data is true.</summary>
[Unused]
public sealed class AlternateResourceColorDataView : ResourceColorDataView
{
    Color _alternateColor = Color.White;

    protected override bool IsDataFieldCanBeEmpty() => false;

    protected override Color GetSourceColor() =>
        GetObjectValue(GetData(DataName)) is true ? _alternateColor : base.GetSourceColor();
}
