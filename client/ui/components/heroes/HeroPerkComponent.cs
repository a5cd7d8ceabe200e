/*
 * Shows the perk of a bound PerkPair: icon, translated name, a warning about its rune or
 * enchantment, and a height that makes room for the warning. SetOutput treats the pair as a
 * preview when the new and original perks have different ids, writes icon and name directly or
 * through an icon animation, and then lets SetExpanded move between the one-icon and two-icon
 * layouts. _lastPerk and _isExpanded carry the previous state from call to call. The name's key is
 * stored so that a localization signal can translate it again.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows a hero's perk. While the player previews an item that changes the perk, the icon of the current perk shrinks
/// and moves aside.
/// </summary>
public sealed class HeroPerkComponent : AbstractDataView
{
    const float HORIZONTAL_OFFSET = -55;
    const float ContentOffset = 42;
    const float SlideTime = 0.25f;
    static readonly Vector2 MAX_SIZE = new(54);
    static readonly Vector2 MIN_SIZE = new(30);

    [Authored("own")]
    ImageComponent _originalPerkIcon;

    [Authored("newIcon")]
    ImageComponent _newPerkIcon;

    [Authored("newGroup")]
    CanvasGroup _newPerkIconCanvasGroup;

    /// <summary>The icon, name and text. They move to make room for the smaller icon of the current perk.</summary>
    [Authored("shown")]
    SceneObject _content;

    [Authored("title")]
    UniversalTextComponent _perkName;

    [Authored("effectiveness")]
    EffectivenessPerkComponent _runeEffectivenessComponent;

    [Authored("layout")]
    LayoutElement _layoutElement;

    [Authored]
    float _heightWithNoEffectiveRune = 170;

    [Authored]
    float _heightStandard = 90;

    GameMessenger _gameMessenger;

    /// <summary>Whether the hero's own perk and the previewed one are both shown.</summary>
    bool _isExpanded;
    /// <summary>
    /// Resting position, read before any slide. The targets are calculated from it and not from the
    /// current position, so repeated expanding does not add up: from 10 the content goes to 52 and
    /// back to 10.
    /// </summary>
    float _contentX;
    /// <summary>
    /// Empty stands for no perk, as in SetOutput, so a first pair without a new perk does not count
    /// as a change.
    /// </summary>
    string _lastPerk = "";
    string _usedPerkName;
    Sequence _animationSequence;
    Sequence _newIconAnimationSequence;

    [Inject]
    void ConstructPerk(GameMessenger gameMessenger)
    {
        _gameMessenger = gameMessenger;
        gameMessenger.Subscribe<LocalizationUpdateSignal>(WriteName);
    }

    protected override void Created()
    {
        _newPerkIconCanvasGroup.Alpha = 0;
        _contentX = _content.Rect.AnchoredPosition.X;
        base.Created();
    }

    protected override void LetGo() => _gameMessenger?.Unsubscribe<LocalizationUpdateSignal>(WriteName);

    /// <summary>
    /// Two missing perks count as equal; a missing and a present one differ, so gaining or losing a
    /// perk is a preview too.
    /// </summary>
    public static bool IsPerkDifferent(PerkDto currentPerk, PerkDto originalPerk) =>
        currentPerk?.Id != originalPerk?.Id;

    [Unused]
    public static string GetOriginalIcon(PlayerUnit hero) =>
        hero.PerkPairs.Find(pair => pair.OriginalPerk != null)?.OriginalPerk.Icon ?? "";

    [Unused]
    public void UpdateClassColor(Color color) => _perkName.SetColor(color);

    protected override void SetOutput(object obj)
    {
        if (obj is not PerkPair pair)
            return;

        var perk = pair.NewPerk;
        string perkId = perk?.Id ?? "";
        bool hasChanged = perkId != _lastPerk;
        bool isPreview = IsPerkDifferent(perk, pair.OriginalPerk);
        _originalPerkIcon.UpdateIcon(GetIcon(pair.OriginalPerk));

        // Finish a running animation first, or it would bring back the previous icon.
        if (hasChanged || !isPreview)
            _newIconAnimationSequence?.Kill(complete: true);

        // Uses the flag from the previous call; SetExpanded changes it further down. The icon
        // animation therefore runs between two previews, while entering a preview, leaving it or
        // previewing no perk writes icon and name at once.
        bool staysExpanded = isPreview && _isExpanded;
        if (!staysExpanded || perk == null)
        {
            _newPerkIcon.UpdateIcon(GetIcon(perk));
            ShowName(perk);
        }
        else if (hasChanged)
        {
            _newIconAnimationSequence = _newPerkIcon.AnimateChange(
                _newPerkIconCanvasGroup,
                GetIcon(perk),
                () => ShowName(perk)
            );
        }

        _lastPerk = perkId;
        if (isPreview != _isExpanded)
            SetExpanded(isPreview);

        // Only the perk of a rune can be too weak. A perk of the weapon itself works with any rune.
        var rune = perk is { IsRunePerk: true } ? pair.RuneEffectiveness : RuneEffectivenessType.NO_RUNE;
        _runeEffectivenessComponent.SetRuneEffectiveness(rune, pair.IsEnchantIneffective);
        // Must follow SetRuneEffectiveness, which switches that object on or off. ActiveSelf
        // ignores inactive parents, so the height does not depend on whether the window is
        // visible.
        _layoutElement.MinHeight = _runeEffectivenessComponent.Object.ActiveSelf
            ? _heightWithNoEffectiveRune
            : _heightStandard;
    }

    static string GetIcon(PerkDto perk) => perk?.Icon ?? "skill_empty";

    void ShowName(PerkDto perk)
    {
        _usedPerkName = perk?.Name ?? "profile_screen_view.no_ability_label";
        WriteName(null);
    }

    /// <summary>
    /// The subscription starts at injection, so a signal can arrive before a perk was shown; the
    /// key is then null and the text becomes empty.
    /// </summary>
    void WriteName(LocalizationUpdateSignal signal) => _perkName.SetText(_usedPerkName?.Translate() ?? "");

    void SetExpanded(bool isExpanded)
    {
        _isExpanded = isExpanded;
        var own = _originalPerkIcon.Object.Rect;
        _animationSequence?.Kill();
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Insert(
                0,
                _content.Rect.SlideXTo(isExpanded ? _contentX + ContentOffset : _contentX, SlideTime, Ease.Linear)
            )
            .Insert(0, own.SlideXTo(isExpanded ? HORIZONTAL_OFFSET : 0, SlideTime, Ease.Linear))
            .Insert(0, own.ResizeTo(isExpanded ? MIN_SIZE : MAX_SIZE, SlideTime, Ease.Linear))
            .Insert(0, _newPerkIconCanvasGroup.FadeTo(isExpanded ? 1 : 0, SlideTime, Ease.Linear));
    }
}
