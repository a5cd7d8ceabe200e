namespace Korvo.Settings;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The colour of one kind of premium account.</summary>
public sealed class PremiumUISettings
{
    public ItemType PremiumType;
    public Color UIColor;
}
