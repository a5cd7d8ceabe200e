namespace Korvo.UI;

/// <summary>A data view that only exists for its sounds, and shows nothing.</summary>
[Unused]
public sealed class SoundDataView : AbstractDataView
{
    protected override void SetOutput(object obj) { }
}
