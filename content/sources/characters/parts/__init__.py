"""The part library: every function draws one part around its pivot."""
