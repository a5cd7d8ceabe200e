namespace Korvo.UI;

/// <summary>A data view for sounds. There is nothing to show.</summary>
[Unused]
public sealed class SoundDataView : AbstractDataView
{
    protected override void SetOutput(object obj) { }
}
