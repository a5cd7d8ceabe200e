namespace Korvo.Tests;

/// <summary>
/// Every screen and popup of the late game can be read and left; the pictures land in artifacts/pictures/gallery.
/// </summary>
[Collection(nameof(OneClient))]
public sealed class GalleryTests
{
    [Trait("Takes", "long")]
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    public void Every_window_is_whole(int width, int height) =>
        Walk.Late.Through(game =>
        {
            var flaws = Gallery.Visit(game.Resize(width, height), Path.Combine("gallery", $"{width}x{height}"));
            Assert.True(flaws.Count == 0, string.Join('\n', flaws));
        });
}
