/*
 * Checks that changes made at the very end of a frame still take effect in that frame, whether or
 * not it is drawn. A routine on the first of two rows waits for the end of the frame, adds a third
 * row and destroys its own object. One StepFrame later, the layout, the start hook and the destroy
 * hook must all have caught up.
 */
using System.Collections;

namespace Engine.Tests.Objects;

public sealed class FrameTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Objects_added_or_destroyed_at_the_end_of_a_frame_are_updated_in_it(bool isDrawn)
    {
        using var game = new Runtime(new RuntimeOptions());
        SceneObject canvas = SceneObject.NewElement("Canvas", null);
        canvas.Add<Canvas>();
        SceneObject list = SceneObject.NewElement("List", canvas.Transform);
        list.Element!.Size = new Vector2(100f, 100f);
        list.Add<ColumnLayout>().Align = Alignment.UpperLeft;
        Row first = AddRow();
        Row second = AddRow();
        StepFrame();
        Assert.Equal([0f, -20f], [first.Top, second.Top]);

        Row? lateRow = null;
        first.StartRoutine(ReplaceFirst());
        StepFrame();
        // The second row has moved up into the gap, and the new one has taken its place.
        Assert.Equal([0f, -20f], [second.Top, lateRow!.Top]);
        Assert.Equal((true, true), (lateRow.IsStarted, first.IsRemoved));

        IEnumerator ReplaceFirst()
        {
            yield return Wait.EndOfFrame;
            lateRow = AddRow();
            EngineObject.Destroy(first.Owner);
        }

        Row AddRow()
        {
            SceneObject row = SceneObject.NewElement("Row", list.Transform);
            row.Element!.Size = new Vector2(50f, 20f);
            return row.Add<Row>();
        }

        void StepFrame()
        {
            game.Advance(0.1f);
            if (isDrawn)
            {
                game.Draw();
            }
        }
    }

    private sealed class Row : Component
    {
        public bool IsStarted { get; private set; }

        public bool IsRemoved { get; private set; }

        /// <summary>
        /// Converts the pivot's position to the upper edge, so the result doesn't depend on the
        /// pivot: at -30 with a height of 20 and a pivot of 0.5, it is -20.
        /// </summary>
        public float Top => Owner.Element!.AnchoredPosition.Y + ((1f - Owner.Element.Pivot.Y) * Owner.Element.Size.Y);

        protected override void OnStarted() => IsStarted = true;

        protected override void OnDestroyed() => IsRemoved = true;
    }
}
