/*
 * Checks the list helpers for searching, shuffling and removing, and the joining of URL parts. The
 * searches run on _list, where two pairs share a value and two names contain "sword", so the order
 * of the elements decides. Other tests cover empty lists and the shared random generator.
 */
namespace Korvo.Tests.Core;

using Korvo.Extensions;
using Random = Korvo.Tools.Random;

public class ListExtensionsTests
{
    readonly List<(string Name, int Value)> _list = [("Iron Sword", 3), ("Axe", 7), ("Steel sword", 7), ("Bow", 3)];

    [Fact]
    public void Searches_return_the_first_of_equal_elements()
    {
        // The axe and the steel sword share the highest value, the iron sword and the bow the lowest.
        Assert.Equal("Axe", _list.FindMax(x => x.Value).Name);
        Assert.Equal("Iron Sword", _list.FindMin(x => x.Value).Name);
        // Both swords match, unless the case counts.
        Assert.Equal("Iron Sword", _list.FindByNamePart(x => x.Name, "sword").Name);
        // The capital S rules out "Iron Sword", which comes first in the list.
        Assert.Equal("Steel sword", _list.FindByNamePart(x => x.Name, "sword", caseSensitive: true).Name);
    }

    [Fact]
    public void FindMin_ignores_elements_with_MaxValue_or_NaN()
    {
        // No element qualifies, so the result is a default tuple, whose Name is null.
        Assert.Null(_list.FindMin(x => float.MaxValue).Name);
        // The iron sword and the bow give NaN, which leaves the axe and the steel sword with 7,
        // and the first wins.
        Assert.Equal("Axe", _list.FindMin(x => x.Value == 3 ? float.NaN : x.Value).Name);
    }

    [Fact]
    public void Empty_lists_give_default_values()
    {
        int[] none = [];
        Assert.Equal(0, none.FindMax(x => x));
        Assert.Equal(0, none.FindByNamePart(x => "", "a"));
        Assert.Equal(float.MinValue, ListExtensions.Max(none, x => x));
        Assert.Equal(float.MaxValue, ListExtensions.Min(none, x => x));
        new List<int>().RemoveLast(); // must not fail
    }

    [Fact]
    public void The_same_seed_gives_the_same_shuffle()
    {
        int[] ShuffleCards(int seed)
        {
            // The generator is shared, so without a new seed the second shuffle would continue the
            // sequence of the first.
            Random.SetSeed(seed);
            int[] cards = [.. Enumerable.Range(0, 20)];
            cards.Shuffle();
            return cards;
        }
        Assert.Equal(ShuffleCards(1), ShuffleCards(1));
        Assert.NotEqual(ShuffleCards(1), ShuffleCards(2));
        // Sorted, the cards are 0 to 19 again: none was lost or doubled.
        Assert.Equal(Enumerable.Range(0, 20), ShuffleCards(1).Order());
    }

    [Theory]
    [InlineData("http://a/", "/b")]
    [InlineData("http://a", "b")]
    [InlineData("http://a//", "b")]
    public void URL_parts_are_joined_with_a_single_slash(string first, string second) =>
        Assert.Equal("http://a/b", UriExtension.Combine(first, second));
}
