namespace Korvo.UI;

using Korvo.Engine;

/// <summary>While a flag of the data is set, a price that can be paid has another colour.</summary>
[Unused]
public sealed class AlternateResourceColorDataView : ResourceColorDataView
{
    Color _alternateColor = Color.White;

    protected override bool IsDataFieldCanBeEmpty() => false;

    protected override Color GetSourceColor() =>
        GetObjectValue(GetData(DataName)) is true ? _alternateColor : base.GetSourceColor();
}
