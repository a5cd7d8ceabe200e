/*
 * Toggles the mute flag in EmoticonsStorage and shows the image that matches it. The flag is kept
 * only there, so the images are set from it after each toggle and whenever the button is enabled.
 */
namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>Mutes and unmutes the opponent's emoticons.</summary>
public sealed class EmoticonsMuteButton : Component
{
    [Authored("loud")]
    SceneObject _standardImage;

    [Authored("muted")]
    SceneObject _muteImage;
    EmoticonsStorage _emoticonsStorage;

    [Inject]
    void Construct(EmoticonsStorage emoticonsStorage) => _emoticonsStorage = emoticonsStorage;

    public void MuteOnOff()
    {
        _emoticonsStorage.MuteOpponent(!_emoticonsStorage.OpponentMuted);
        ShowState();
    }

    protected override void OnEnabled() => ShowState();

    void ShowState()
    {
        _standardImage.SetActive(!_emoticonsStorage.OpponentMuted);
        _muteImage.SetActive(_emoticonsStorage.OpponentMuted);
    }
}
