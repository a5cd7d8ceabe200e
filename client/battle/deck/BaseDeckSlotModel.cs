namespace Korvo.Battle.Model;

using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.DataProvider;

/// <summary>A card in the player's battle deck: a spell or a hero.</summary>
[IsBase]
public class BaseDeckSlotModel : IComparable<BaseDeckSlotModel>
{
    /// <summary>The template id of a spell, or the id of a hero.</summary>
    [IsKey]
    public string Id;
    public DeckSlotType Type;

    public SpecialReactiveProperty<float> Cooldown { get; } = new(0);

    public virtual int CompareTo(BaseDeckSlotModel other) => string.CompareOrdinal(Id, other.Id);
}
