namespace Korvo.Tests;

[Collection(nameof(OneClient))]
public sealed class DoubleTapTests
{
    const int Parts = 4;

    [Trait("Takes", "long")]
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Who_clicks_twice_pays_once(int part) => Assert.Empty(DoubleTaps.Try(part, Parts));
}
