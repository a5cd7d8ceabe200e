namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Gives an image the size that its picture was made for.</summary>
[Unused]
public sealed class SetNativeSizeOnStart : Component
{
    [Optional]
    Image targetImage;

    protected override void Created() => targetImage.OrNull()?.SetNativeSize();
}
