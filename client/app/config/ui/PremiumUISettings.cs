/*
 * Pairs a premium item type with its colour in the UI.
 */
namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Game.Player;

public sealed class PremiumUISettings
{
    public ItemType PremiumType;
    public Color UIColor;
}
