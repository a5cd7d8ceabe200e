/*
 * Makes the image transparent on creation, requests the sprite at the authored address, and fades
 * it in when the load completes.
 */
namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Shows a fixed image, which fades in when it has loaded.</summary>
public sealed class StillLife : Component
{
    const float FadeTime = 0.25f;

    [Authored("shows"), RefersTo(RefersToAttribute.Address)]
    string _address = "";

    protected override void Created()
    {
        var image = GetComponent<Image>();
        image.Color = image.Color with { A = 0 };
        ResourceManager.Instance.Load<Sprite>(_address).AddTo(Object).OnLoadComplete += task =>
        {
            // The load can complete after this component is gone, or without a sprite; the image
            // then gets no sprite and no fade.
            if (!IsAlive || task.Handle.Result == null)
                return;
            image.Sprite = task.Handle.Result;
            Tween
                .To(() => image.Color.A, alpha => image.Color = image.Color with { A = alpha }, 1, FadeTime)
                .Unscaled()
                .OwnedBy(this);
        };
    }
}
