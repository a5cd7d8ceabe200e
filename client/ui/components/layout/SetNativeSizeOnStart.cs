namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Gives an image the original size of its sprite.</summary>
[Unused]
public sealed class SetNativeSizeOnStart : Component
{
    [Optional]
    Image targetImage;

    protected override void Created() => targetImage.OrNull()?.SetNativeSize();
}
