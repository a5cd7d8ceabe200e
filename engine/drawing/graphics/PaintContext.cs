namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// What a graphic draws on: a canvas whose origin is the graphic's pivot and whose y counts downwards.
/// </summary>
/// <param name="Box">The graphic's rectangle.</param>
/// <param name="Scale">Pixels to a unit, so that pictures can be drawn sharp.</param>
/// <param name="Alpha">How much is left after all fades above the graphic and its own.</param>
/// <param name="Gpu">Null when the canvas lies in main memory, where textures cannot be shown.</param>
public readonly record struct PaintContext(SKCanvas Canvas, SKRect Box, float Scale, float Alpha, GRContext Gpu);
