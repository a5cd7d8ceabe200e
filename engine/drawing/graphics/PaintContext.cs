namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The canvas that a graphic draws on. Its origin is the graphic's pivot, and y points down.</summary>
/// <param name="Box">The graphic's rectangle.</param>
/// <param name="Scale">Pixels per unit, so that images can be drawn at their exact size.</param>
/// <param name="Alpha">The opacity of the graphic, multiplied by that of all groups above it.</param>
/// <param name="Gpu">Null if the canvas is in main memory, where textures of the graphics card cannot be drawn.</param>
public readonly record struct PaintContext(SKCanvas Canvas, SKRect Box, float Scale, float Alpha, GRContext Gpu);
