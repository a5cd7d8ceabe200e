namespace Korvo.UI;

/// <summary>Takes the data of something that is heard and not seen, so it has nothing to show.</summary>
[Unused]
public sealed class SoundDataView : AbstractDataView
{
    protected override void SetOutput(object obj) { }
}
