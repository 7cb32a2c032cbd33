struct = {}
