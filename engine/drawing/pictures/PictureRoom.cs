namespace Korvo.Engine;

/// <summary>
/// The number of bytes that a cache of rendered images may use. A larger window needs larger images, but beyond a
/// certain size the cache makes nothing faster.
/// </summary>
static class PictureRoom
{
    const long Most = 128 << 20;

    /// <param name="windowCount">The number of images as large as the window that must fit into the cache.</param>
    public static long For(long windows, int width, int height) =>
        Math.Min(windows * width * height * sizeof(int), Most);
}
