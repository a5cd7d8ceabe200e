namespace Korvo.UI;

using Korvo.Const;
using Korvo.Game.Player;

/// <summary>Shows the rune that the player gets with the selected technology.</summary>
public sealed class TechnologyRunePopupView()
    : TechnologySamplePopupView(
        ItemType.RUNE,
        UIConst.RUNE_SCREEN_SELECTED_RUNE_CACHE_NAME,
        details => details.RuneTemplateId
    );
