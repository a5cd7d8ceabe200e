/*
 * Shows the faction name and one or two icons for a hero. SetOutput compares the current faction
 * with the original one to detect a preview, and with the faction of the last call to detect a
 * change. SetExpanded slides between the one-icon and the two-icon layout, while a switch from one
 * preview to another replaces the new icon with its own animation. _isExpanded holds the layout
 * chosen last and decides between the two.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows a hero's faction. While the player previews an item that changes the faction, the icon of the hero's own
/// faction moves aside and is crossed out.
/// </summary>
public sealed class HeroOrderComponent : Component
{
    const float AsideX = -80;
    const float SlideTime = 0.25f;

    [Authored("own")]
    RectTransform _originalClassIconTransform;

    [Authored("ownImage")]
    Image _originalFactionImage;

    [Authored("ownIcon")]
    ImageComponent _originalClassIcon;

    [Authored("crossLine")]
    CanvasGroup _crossLineCanvasGroup;

    [Authored("newGroup")]
    CanvasGroup _newClassIconCanvasGroup;

    [Authored("newIcon")]
    ImageComponent _newClassIcon;

    [Authored("title")]
    UniversalTextComponent _className;
    Color _normalColor = Color.White;
    Color _highlightColor = Color.Parse("FFD45E");

    /// <summary>Whether the hero's own faction and the previewed one are both shown.</summary>
    bool _isExpanded;
    FactionType _lastFaction;
    Sequence _animationSequence;
    Sequence _newIconAnimationSequence;

    protected override void Created()
    {
        _newClassIconCanvasGroup.Alpha = 0;
        _crossLineCanvasGroup.Alpha = 0;
    }

    /// <summary>Shows a hero's faction; anything but a hero is ignored.</summary>
    public void SetOutput(object value)
    {
        if (value is not PlayerUnit hero)
            return;

        var faction = hero.CharacterFaction;
        string icon = hero.FactionIcon;
        string name = faction == FactionType.None ? PlayerUnit.NoFactionName.Translate() : hero.FactionName;
        bool hasChanged = faction != _lastFaction;
        bool isPreview = IsFactionDifferent(faction, hero.OriginalFaction);
        _originalClassIcon.UpdateIcon(hero.OriginalFactionIcon);
        UpdateClassColor(isPreview ? _highlightColor : _normalColor);

        // Finish a running animation first, or it would bring back the previous icon.
        if (hasChanged || !isPreview)
            _newIconAnimationSequence?.Kill(complete: true);

        // Read before SetExpanded updates the flag below, so it tells whether both icons were
        // already shown. For own faction A, going from A to B sets the new icon directly while its
        // group starts to fade in; B to C animates the icon; going back to A collapses the layout.
        bool staysExpanded = isPreview && _isExpanded;
        if (!staysExpanded || hero.ClassRole == null)
        {
            // Without a preview the new icon keeps its picture, because its group may still be
            // fading out.
            if (isPreview)
                _newClassIcon.UpdateIcon(icon);
            UpdateClassName(name);
        }
        else if (hasChanged)
        {
            _newIconAnimationSequence = _newClassIcon.AnimateChange(
                _newClassIconCanvasGroup,
                icon,
                () => UpdateClassName(name)
            );
        }

        _lastFaction = faction;
        // Skipped while the layout stays the same, so repeated data does not restart the slide.
        if (isPreview != _isExpanded)
            SetExpanded(isPreview);
    }

    public static bool IsFactionDifferent(FactionType a, FactionType b) => a != b;

    public void UpdateClassColor(Color color) => _className.SetColor(color);

    public void UpdateClassName(string name) => _className.SetText(name);

    /// <summary>
    /// The targets are absolute: expanded means x -80 and an image alpha of 1 - 1/2 = 0.5,
    /// collapsed means x 0 and alpha 1.
    /// </summary>
    void SetExpanded(bool isExpanded)
    {
        _isExpanded = isExpanded;
        float shown = isExpanded ? 1 : 0;
        _animationSequence?.Kill();
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Insert(0, _originalClassIconTransform.SlideXTo(AsideX * shown, SlideTime, Ease.Linear))
            .Insert(0, _originalFactionImage.FadeTo(1 - shown / 2, SlideTime, Ease.Linear))
            .Insert(0, _newClassIconCanvasGroup.FadeTo(shown, SlideTime, Ease.Linear))
            .Insert(0, _crossLineCanvasGroup.FadeTo(shown, SlideTime, Ease.Linear));
    }
}
