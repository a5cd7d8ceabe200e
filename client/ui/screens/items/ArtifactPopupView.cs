namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The card of a piece that a hero wears or could wear. It closes when the piece is put on or taken off.
/// </summary>
public sealed class ArtifactPopupView : ItemCardView
{
    public const string OpenMessage = "ShowArtifactPopupNode";

    protected override void Listen()
    {
        base.Listen();
        Listen(TRY_SHOW_RUNE_SCREEN, ShowRuneScreen);
        Listen(ITEM_HERO_EQUIP, Close);
        Listen(ITEM_HERO_TAKEOFF, Close);
    }

    // A stack that was just locked no longer lies under the id of its template.
    protected override ItemBase FindAgain(string uid, string itemId) =>
        base.FindAgain(uid, itemId) ?? _artifactsStorage.GetArtifactByUIDIncludeEquipped(uid, itemId);

    void Close() => GameEventMessage.SendBack(Object);
}
