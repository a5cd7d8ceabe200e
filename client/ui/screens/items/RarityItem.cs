namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The part of a template that is shown for one rarity.</summary>
public sealed class RarityItem
{
    [Authored]
    public Rarity rarity;

    [Authored]
    public SceneObject itemObject;
}
