using System.Collections;

namespace Engine.Tests.Objects;

public sealed class FrameTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_frame_ends_with_everything_started_placed_and_removed_whether_it_is_drawn_or_not(bool isDrawn)
    {
        using var game = new Runtime(new RuntimeOptions());
        SceneObject canvas = SceneObject.NewElement("Canvas", null);
        canvas.Add<Canvas>();
        SceneObject list = SceneObject.NewElement("List", canvas.Transform);
        list.Element!.Size = new Vector2(100f, 100f);
        list.Add<ColumnLayout>().Align = Alignment.UpperLeft;
        Row first = AddRow();
        Row second = AddRow();
        Frame();
        Assert.Equal([0f, -20f], [first.Top, second.Top]);

        Row? late = null;
        first.StartRoutine(ReplaceFirst());
        Frame();
        Assert.Equal([0f, -20f], [second.Top, late!.Top]);
        Assert.Equal((true, true), (late.IsStarted, first.IsRemoved));

        IEnumerator ReplaceFirst()
        {
            yield return Wait.EndOfFrame;
            late = AddRow();
            EngineObject.Destroy(first.Owner);
        }

        Row AddRow()
        {
            SceneObject row = SceneObject.NewElement("Row", list.Transform);
            row.Element!.Size = new Vector2(50f, 20f);
            return row.Add<Row>();
        }

        void Frame()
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

        public float Top => Owner.Element!.AnchoredPosition.Y + ((1f - Owner.Element.Pivot.Y) * Owner.Element.Size.Y);

        protected override void OnStarted() => IsStarted = true;

        protected override void OnDestroyed() => IsRemoved = true;
    }
}
