namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shared methods for icons that may be missing, such as those of a hero's class, faction and perks.</summary>
static class BadgeIcons
{
    /// <summary>Shows the icon with this key. If the key is empty, hides the image.</summary>
    public static void UpdateIcon(this ImageComponent image, string key)
    {
        image.Object.SetActive(!string.IsNullOrEmpty(key));
        if (!string.IsNullOrEmpty(key))
            image.SetOutput(key);
    }

    /// <summary>Replaces an icon with an animation: it grows, changes, and shrinks again.</summary>
    public static Sequence AnimateChange(this ImageComponent image, CanvasGroup group, string key, Action onChange) =>
        new Sequence()
            .Unscaled()
            .OwnedBy(group)
            .Insert(0, group.Transform.ScaleTo(1.25f, 0.15f, Ease.Linear))
            .InsertCallback(
                0.1,
                () =>
                {
                    // Without a crossfade, the old icon stays visible until the new one has loaded.
                    image.SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull: true);
                    image.UpdateIcon(key);
                    image.SetCrossfadeMode(crossfadeOnlyIfSpriteIsNull: false);
                    onChange();
                }
            )
            .Insert(0.15, group.Transform.ScaleTo(1, 0.075f, Ease.Linear));
}
