namespace Korvo.Tests;

/// <summary>
/// Every screen and popup of the late game can be read and closed. The pictures are saved in
/// artifacts/pictures/gallery.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class GalleryTests
{
    // Names and buttons have the least space, and are longest in Russian. The smallest window shows whether they fit.
    [Trait("Takes", "long")]
    [Theory]
    [InlineData(1280, 720, "en")]
    [InlineData(1024, 768, "ru")]
    [InlineData(2560, 1080, "en")]
    public void No_window_has_visual_flaws(int width, int height, string language) =>
        (PlaySession.Late with { Language = language }).Run(game =>
        {
            var flaws = Gallery.CaptureAllNodes(
                game.Resize(width, height),
                Path.Combine("gallery", language, $"{width}x{height}")
            );
            Assert.True(flaws.Count == 0, string.Join('\n', flaws));
        });
}
