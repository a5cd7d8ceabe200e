/*
 * Presents one speaker of a dialogue, whose phrases are written into it one after another. Created
 * builds the portrait loader and records the initial poses of the portrait and its shadow, so it
 * must run before SetPortrait and SetPortraitModifiers. The modifiers start from those recorded
 * poses, so the offsets and scales of successive phrases do not add up.
 */
namespace Korvo.UI.Windows;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>One of the positions for a speaker in a dialogue: the portrait, the name and the text.</summary>
public sealed class DialogView : Component
{
    public const string DEFAULT_PORTRAIT = "dialog_default";

    [Authored("portrait")]
    Image _heroPortrait;

    [Authored("speaker")]
    Label _characterName;

    [Authored("speech")]
    SceneObject _textObject;

    [Authored("words")]
    Label _generalText;

    [Authored("plate")]
    Image _nameBack;

    [Authored("ally")]
    Sprite _allyNameBack;

    [Authored("enemy")]
    Sprite _enemyNameBack;

    [Authored("shadow")]
    SceneObject _shadow;
    SpriteController _spriteController;
    BaseImageLogic _portraitLoader;
    Action _onPortraitLoaded;
    (Vector2 Position, Vector3 Scale) _portraitPose;
    (Vector2 Position, Vector3 Scale) _shadowPose;

    [Inject]
    void Construct(SpriteController spriteController) => _spriteController = spriteController;

    public Image HeroPortrait => _heroPortrait;
    public Label GeneralText => _generalText;
    public SceneObject TextObject => _textObject;
    public SceneObject Shadow => _shadow;

    [Unused]
    public bool IsDialogAnimating { get; set; }

    protected override void Created()
    {
        // The lambda reads the field only when it is called, so one loader serves every
        // SetPortrait call, and a null callback is simply skipped.
        _portraitLoader = new(_heroPortrait, this, () => _onPortraitLoaded?.Invoke());
        _portraitLoader.SetSpriteController(_spriteController);
        _portraitLoader.SetCrossfadeMode(true);
        _portraitLoader.SetDefaultImage(DEFAULT_PORTRAIT);
        _portraitPose = (_heroPortrait.Object.Rect.AnchoredPosition, _heroPortrait.Object.Rect.LocalScale);
        _shadowPose = (_shadow.Rect.AnchoredPosition, _shadow.Rect.LocalScale);
    }

    protected override void Destroyed() => _portraitLoader?.OnOwnerDestroy();

    public void SetName(string name) => _characterName.Text = name;

    public void UpdateNameBack(bool isAlly) => _nameBack.Sprite = isAlly ? _allyNameBack : _enemyNameBack;

    public void SetPortrait(string picture, Action onLoaded)
    {
        // Assigned before the loader is started, so that an image that is ready at once would
        // already find the new callback.
        _onPortraitLoaded = onLoaded;
        _portraitLoader.SetOutput(string.IsNullOrEmpty(picture) ? DEFAULT_PORTRAIT : picture);
    }

    /// <summary>Moves and scales the portrait. If the portrait is moved up, its shadow stays on the ground.</summary>
    public void SetPortraitModifiers(float x, float y, float scale)
    {
        var portrait = _heroPortrait.Object.Rect;
        var shadow = _shadow.Rect;
        portrait.AnchoredPosition = _portraitPose.Position + new Vector2(x, y);
        portrait.LocalScale = _portraitPose.Scale * scale;
        // With y = 30 the portrait rises by 30 and the shadow by Min(30, 0) = 0. With y = -20 both
        // move down by 20. The x offset applies to both.
        shadow.AnchoredPosition = _shadowPose.Position + new Vector2(x, Math.Min(y, 0));
        shadow.LocalScale = _shadowPose.Scale * scale;
    }
}
